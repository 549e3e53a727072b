namespace Frameward.Game.Battle.Units;

public partial class UnitEventDispatcher
{
}

public delegate void LuaLogicEventHandler(LuaTable table, int type, ReadOnlySpan<EventArg> args);
