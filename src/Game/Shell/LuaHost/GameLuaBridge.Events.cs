namespace Frameward.Game.Shell.LuaHost;

public static partial class GameLuaBridge
{
    /// <summary>Tells the scripted interface that something happened.</summary>
    public static void SendLuaLogicEvent(string name, params ReadOnlySpan<EventArg> args) { }

    public static void GiveUpBattle() { }
    public static void EnterBattleScene(int levelConfigId, int sceneConfigId) { }

    /// <summary>Shows a text about a boss; content is its language key.</summary>
    public static void ShowBossTip1(string? content) { }
}
