namespace Frameward.Game.Battle.Flow;

public partial class BTimerManager
{
}

public partial class Timer
{
}

public enum TIMER_MODE
{
    NORMAL = 0,
    REPEAT = 1,
}

public delegate void TimerManagerHandler();

public delegate void TimerManagerHandlerArgs(ReadOnlySpan<EventArg> args);
