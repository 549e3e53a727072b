namespace Frameward.Game.Battle.Units;

public partial class TimerControl : UnitControl
{
}

public partial class UnitTimer
{
}

public delegate void TimerDelegate(ReadOnlySpan<EventArg> args);

public delegate void LuaTimerDelegate(LuaTable table, ReadOnlySpan<EventArg> args);
