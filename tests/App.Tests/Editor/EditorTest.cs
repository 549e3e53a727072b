using Frameward.App.Editor;

namespace Frameward.App.Tests.Editor;

/// <summary>Base class for tests that use the controls of the battle editor.</summary>
public abstract class EditorTest : AppTest
{
    protected const string GroupRowPathPrefix = "SkillSettings/GroupMode/Scroll View/Viewport/Skill/SkillItem", TiledModePath = "SkillSettings/TiledMode/";
    protected const string EnemyPanelPath = "ToolBar/Enemy/", ReloadButtonPath = "ToolBar/Control/BtnReload";

    protected EditorTest()
    {
        (BattleEditorView.m_SkillPauseFrameDic, BattleEditorView.m_SkillAttackBoxPauseList) = (new(), []);
        StartGame("--editor");
        WaitForBattle();
    }

    protected static SceneObject View => UIRoot.Instance!.Trans.Children.Single(view => view.Name == "BattleEditorView");
    protected static BattleScene Scene => BattleMain.Instance.BattleScene!;
    protected static BattleHero Hero => Scene.MainActor!;
    protected static string MessageText => Find<Label>("Message/Text").Text;

    protected static T Find<T>(string path) where T : class => View.Find(path)!.Get<T>()!;

    protected static void Click(params string[] paths)
    {
        foreach (string path in paths)
        {
            if (View.Find(path)!.Get<Toggle>() is { } toggle)
                toggle.IsOn = true;
            else if (View.Find(path)!.Get<Button>() is { } button)
                button.Click.Emit();
            else
                Find<PointerEvents>(path).Click.Emit(default);
        }
    }

    /// <summary>Enters text into a field, then clicks the given button, or presses Return if no button is given.</summary>
    protected static void SubmitField(string field, string text, string? button = null)
    {
        Find<TextField>(field).Text = text;
        if (button == null)
            Find<TextField>(field).Submitted.Emit(text);
        else
            Click(button);
    }

    protected static void RunFrames(int count)
    {
        for (int i = 0; i < count; i++)
            MainLoop.RunFrame(1.0 / 60);
    }

    protected void WaitForBattle() => RunUntil(() => BattleMain.Instance.Battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle);

    /// <summary>Spawns a monster at the hero's position.</summary>
    protected static BattleMonster AddMonster(int id)
    {
        Find<TextField>(EnemyPanelPath + "InputSearch").Text = id.ToString();
        Click(EnemyPanelPath + "EnemyList/Rows/Row0", EnemyPanelPath + "BtnAdd");
        return Scene.GetAllMonster()[^1];
    }
}
