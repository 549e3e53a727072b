namespace Frameward.Game.Shell.Logging;

public partial class LoggerMono : MonoSingleton<LoggerMono>
{
}

public partial class LogSetting
{
}
