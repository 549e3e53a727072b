using Frameward.App;
using Frameward.Desktop.Host;

Switches switches;
try
{
    switches = Switches.Read(args);
}
catch (FormatException e)
{
    Console.Error.WriteLine($"{e.Message} These are known:");
    Console.Error.WriteLine(Switches.Help);
    return Switches.Unknown;
}
if (switches.WantsHelp)
{
    Console.WriteLine(Switches.Help);
    return 0;
}
Application.Start(switches.Home, switches.Data);
return GameHost.Run(switches);
