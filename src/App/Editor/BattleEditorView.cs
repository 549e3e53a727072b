using System.Globalization;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Flow.Modes;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Resources;

namespace Frameward.App.Editor;

/// <summary>The tools over an editor battle, with which a designer tries a hero, its skills and monsters.</summary>
public sealed partial class BattleEditorView : Component
{
    private const string Layout = "BattleEditorView", HeroCanDeadKey = "EditorHeroCanDead";
    private const double MessageSeconds = 4;
    private const int LongestError = 140;

    // No battle looks at these two.
    public static bool CanHeroDead;
    public static bool IsNoCd;

    private BaseBattle? _battle;
    private Label _message = null!;
    private double _messageEnds;
    private string? _loggedError; // not yet shown; any thread may log

    private static BattleScene? Scene => BattleMain.Instance.BattleScene;
    private static BattleHero? Hero => Scene?.MainActor is { } hero && hero.IsExist() ? hero : null;
    private static int MainJobId => BattlePlayerManager.Instance.GetMainPlayer()?.Data?.jobConfig?.id ?? 0;

    /// <summary>Opens the view unless it stands.</summary>
    public static void Show()
    {
        if (UIRoot.Instance?.Trans is not { } root || root.Find(Layout) != null || ResourcesManager.Instance.LoadUI(Layout) is not { } layout)
            return;
        var view = layout.Instantiate(root);
        view.Name = Layout;
        view.ResetTransform();
        // At once, not before its first frame: the stored monsters must stand before the first step, or a record would go otherwise.
        view.Add<BattleEditorView>().SetUp();
    }

    protected override void OnStart()
    {
        Object.SetParent(Object.Parent); // before the battle's own displays, which were made after it
        NoteRecord();
    }

    protected override void OnUpdate()
    {
        if (BattleMain.Instance.Battle != _battle)
        {
            Close();
            return;
        }
        if (_loggedError?.Split('\n')[0] is { } error)
            Refuse(error.Length > LongestError ? error[..LongestError] + "…" : error);
        _message.Object.Parent!.Active = Clock.RealNow < _messageEnds;
        ReadTimeKeys();
        ReadDebugKeys();
    }

    // The pause menu ends its pause at full speed.
    protected override void OnLateUpdate()
    {
        if (BattleMain.Instance.Battle == _battle)
            ApplyTime();
    }

    protected override void OnDestroy() => Log.Received -= NoteError;

    /// <summary>Only the battle finds out that a skill has no timeline, or is not this unit's. The designer must not need the log for that.</summary>
    private void NoteError(LogLine line)
    {
        if (line.Kind >= LogKind.Error)
            _loggedError ??= line.Text;
    }

    private void SetUp()
    {
        _battle = BattleMain.Instance.Battle;
        _message = Object.Need<Label>("Message/Text");
        Log.Received += NoteError;
        WireTitleBar();
        WireActor();
        WireMonsters();
        WireControl();
        WireSkills();
        Init();
        NoteWarnings();
    }

    /// <summary>Shows what is stored, and begins with the stored monsters at full speed.</summary>
    private void Init()
    {
        InitActor();
        InitMonsterTools();
        InitTime();
        PlaceStoredMonsters();
    }

    /// <summary>It lasts to the end of the frame, and must not be taken for the view of the next battle.</summary>
    private void Close()
    {
        (Object.Name, Object.Active) = ("Closed", false);
        Object.Destroy();
    }

    private void WireTitleBar()
    {
        SceneObject other = Object.Need("OtherSetting"), settings = Object.Need("Settings"), tips = Object.Need("Tips"), toolBar = Object.Need("ToolBar");
        Object.OnClick("TitleBar/BtnOtherSetting", () => ShowOnly(other));
        Object.OnClick("TitleBar/BtnTemplate", () => ShowOnly(settings));
        Object.OnClick("TitleBar/BtnEditorHelp", () => ShowOnly(tips));
        Object.OnSwitch("TitleBar/ToggleHideToolBar", false, isHidden => toolBar.Active = !isHidden);
        EventTriggerListener.Get(tips).onClick = _ => tips.Active = false;

        other.OnClick("BtnOK", () => other.Active = false);
        CanHeroDead = Preferences.GetInt(HeroCanDeadKey) == 1;
        other.OnSwitch("ToggleCanHeroDead", CanHeroDead, isOn =>
        {
            CanHeroDead = isOn;
            Preferences.Set(HeroCanDeadKey, isOn ? 1 : 0);
        });

        settings.OnClick("Image/BtnCloseSetting", () => settings.Active = false);
        settings.OnClick("Back/BtnClearSkill", ClearSkills);
        settings.OnClick("Back/BtnClearMonster", ClearMonsters);
        WireBattleType(Object.Need<Label>("TitleBar/BtnBattleType/Text"));
        WireDiscount(Object.Need<Label>("TitleBar/BtnAttrDis/Text"));

        // They would cover each other.
        void ShowOnly(SceneObject panel) => (other.Active, settings.Active, tips.Active) = (panel == other, panel == settings, panel == tips);
    }

    private void WireBattleType(Label label)
    {
        static BATTLE_TYPE Stored() => (BATTLE_TYPE)BattleHelper.GetEditorPrefsBattleType();
        void Write() => label.Text = Stored() == BATTLE_TYPE.PVP ? "PVP" : "PVE";
        Write();
        Object.OnClick("TitleBar/BtnBattleType", () =>
        {
            BattleHelper.SaveEditorPrefsBattleType((int)(Stored() == BATTLE_TYPE.PVE ? BATTLE_TYPE.PVP : BATTLE_TYPE.PVE));
            Write();
        });
    }

    private void WireDiscount(Label label)
    {
        void Write() => label.Text = ClientPlayer.AttrDiscountType == AttrDiscountType.PvpFair ? "AttrDis" : "NoAttrDis";
        Write();
        Object.OnClick("TitleBar/BtnAttrDis", () =>
        {
            ClientPlayer.AttrDiscountType = ClientPlayer.AttrDiscountType == AttrDiscountType.None ? AttrDiscountType.PvpFair : AttrDiscountType.None;
            Write();
        });
    }

    /// <summary>A line for the designer, for a moment.</summary>
    private void Say(string text) => Say(text, Palette.Cream);

    /// <summary>What was typed is of no use.</summary>
    private void Refuse(string text) => Say(text, Palette.Peach);

    private void Say(string text, Color color)
    {
        (_message.Text, _message.Color, _message.IsPlainText) = (text, color, true);
        (_messageEnds, _loggedError) = (Clock.RealNow + MessageSeconds, null);
    }

    /// <summary>Reads a whole number, or says that the text is none.</summary>
    private bool ReadNumber(string text, out int number)
    {
        if (int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out number))
            return true;
        string complaint = $"\"{text}\" is no whole number.";
        GameLog.LogError(complaint);
        Refuse(complaint);
        return false;
    }
}
