namespace Frameward.App;

/// <summary>Enters the battle that the game starts with, and ends the program when it cannot begin: nobody should sit before an empty stage.</summary>
public sealed class FirstBattle : Component
{
    /// <summary>Frames within which the hero appears once the scene stands.</summary>
    private const int LongestLoading = 20;

    private int _frames;

    protected override void WhenCreated()
    {
        GameUtil.CheckBattleConfig();
        BattleManager.Instance.EnterTestBattle();
    }

    protected override void EachFrame()
    {
        if (BattleMain.Instance.BattleScene is { MainActor: not null })
            Destroy();
        else if (BattleManager.Instance.m_BattleEntrance is not { IsFinished: false } && ++_frames == LongestLoading)
        {
            Log.Error("The battle cannot begin. The lines above tell what the content lacks.");
            Application.Quit(Switches.NoContent);
        }
    }
}
