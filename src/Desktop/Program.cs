using Frameward.App;
using Frameward.Desktop.Host;

Application.Start(args);
Switches switches;
try
{
    switches = Switches.Read(Application.Arguments);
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
return GameHost.Run(switches, ownContent: !args.Contains("--data"));
