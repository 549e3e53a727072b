/*
 * Attaches the parent's console before printing, turns a FormatException from the parser into a
 * usage exit code, and sets the application's paths before the game host runs.
 */
using Frameward.App;
using Frameward.Desktop.Host;

WindowsConsole.AttachToParentProcess();
CommandLineOptions options;
try
{
    options = CommandLineOptions.Parse(args);
}
catch (FormatException e)
{
    Console.Error.WriteLine($"{e.Message} Options:");
    Console.Error.WriteLine(CommandLineOptions.HelpText);
    return CommandLineOptions.UsageErrorExitCode;
}
if (options.ShowHelp)
{
    Console.WriteLine(CommandLineOptions.HelpText);
    return 0;
}
Application.SetPaths(options.UserDataFolder, options.ContentPath);
return GameHost.Run(options);
