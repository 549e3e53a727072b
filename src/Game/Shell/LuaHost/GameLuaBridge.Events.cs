namespace Frameward.Game.Shell.LuaHost;

public static partial class GameLuaBridge
{
    /// <summary>Tells the scripted interface that something happened.</summary>
    public static void SendLuaLogicEvent(string name, params ReadOnlySpan<EventArg> args) { }

    public static void GiveUpBattle() { }
}
