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

/// <summary>The battle editor, in which designers test heroes, skills and monsters.</summary>
public sealed partial class BattleEditorView : Component
{
    private const string LayoutName = "BattleEditorView", CanHeroDiePreferenceKey = "EditorHeroCanDead";
    private const double MessageDurationSeconds = 4;
    private const int MaxErrorLength = 140;

    /// <summary>The state of the "hero can die" toggle. Not used by battles.</summary>
    public static bool CanHeroDead;

    /// <summary>Whether the editor's "no cooldowns" toggle is on. The toggle has no effect, because battles do not read this field.</summary>
    public static bool IsNoCd;

    private BaseBattle? _battle;
    private Label _messageLabel = null!;
    private double _messageEndTime;
    private string? _pendingError; // set from any thread, displayed in the next frame

    private static BattleScene? Scene => BattleMain.Instance.BattleScene;
    private static BattleHero? Hero => Scene?.MainActor is { } hero && hero.IsExist() ? hero : null;
    private static int LocalHeroClassId => BattlePlayerManager.Instance.GetMainPlayer()?.Data?.jobConfig?.id ?? 0;

    /// <summary>Opens the editor if it is not open yet.</summary>
    public static void Show()
    {
        if (UIRoot.Instance?.Trans is not { } root || root.Find(LayoutName) != null || ResourcesManager.Instance.LoadUI(LayoutName) is not { } layout)
            return;
        var view = layout.Instantiate(root);
        view.Name = LayoutName;
        view.ResetTransform();
        // Set up the view immediately, because the monsters that were saved in the editor must be available before the first logic step of a replay.
        view.Add<BattleEditorView>().SetUp();
    }

    protected override void OnStart()
    {
        SceneObject.SetParent(SceneObject.Parent); // moves the editor in front of the battle UI
        RememberLastRecordingFile();
    }

    protected override void OnUpdate()
    {
        if (BattleMain.Instance.Battle != _battle)
        {
            Close();
            return;
        }
        if (_pendingError?.Split('\n')[0] is { } error)
            ShowError(error.Length > MaxErrorLength ? error[..MaxErrorLength] + "…" : error);
        _messageLabel.SceneObject.Parent!.Active = Clock.RealTime < _messageEndTime;
        HandleTimeControlShortcuts();
        HandleDebugKeys();
    }

    // Reapplies the time scale every frame, because the pause menu resets it.
    protected override void OnLateUpdate()
    {
        if (BattleMain.Instance.Battle == _battle)
            ApplyTimeScale();
    }

    protected override void OnDestroy() => Log.Received -= OnLogLine;

    /// <summary>Displays logged errors in the editor.</summary>
    private void OnLogLine(LogLine line)
    {
        if (line.Severity >= LogSeverity.Error)
            _pendingError ??= line.Text;
    }

    private void SetUp()
    {
        _battle = BattleMain.Instance.Battle;
        _messageLabel = SceneObject.GetRequired<Label>("Message/Text");
        Log.Received += OnLogLine;
        BindTitleBarAndPanels();
        BindActorControls();
        BindMonsterControls();
        BindToolbar();
        BindSkillControls();
        Init();
        ShowFirstContentWarning();
    }

    /// <summary>Displays the saved settings, spawns the saved monsters and resets the time scale.</summary>
    private void Init()
    {
        InitActorControls();
        InitMonsterControls();
        ResetTime();
        SpawnSavedMonsters();
    }

    /// <summary>Closes the editor. Also renames the object, so that <see cref="Show"/> cannot find it before it is removed at the end of the frame.</summary>
    private void Close()
    {
        (SceneObject.Name, SceneObject.Active) = ("Closed", false);
        SceneObject.Destroy();
    }

    private void BindTitleBarAndPanels()
    {
        SceneObject other = SceneObject.GetRequired("OtherSetting"), settings = SceneObject.GetRequired("Settings"), tips = SceneObject.GetRequired("Tips"),
            toolBar = SceneObject.GetRequired("ToolBar");
        SceneObject.AddClickHandler("TitleBar/BtnOtherSetting", () => ShowOnly(other));
        SceneObject.AddClickHandler("TitleBar/BtnTemplate", () => ShowOnly(settings));
        SceneObject.AddClickHandler("TitleBar/BtnEditorHelp", () => ShowOnly(tips));
        SceneObject.BindToggle("TitleBar/ToggleHideToolBar", false, isHidden => toolBar.Active = !isHidden);
        EventTriggerListener.Get(tips).onClick = _ => tips.Active = false;

        other.AddClickHandler("BtnOK", () => other.Active = false);
        CanHeroDead = Preferences.GetInt(CanHeroDiePreferenceKey) == 1;
        other.BindToggle("ToggleCanHeroDead", CanHeroDead, isOn =>
        {
            CanHeroDead = isOn;
            Preferences.Set(CanHeroDiePreferenceKey, isOn ? 1 : 0);
        });

        settings.AddClickHandler("Image/BtnCloseSetting", () => settings.Active = false);
        settings.AddClickHandler("Back/BtnClearSkill", ClearSavedSkills);
        settings.AddClickHandler("Back/BtnClearMonster", ClearSavedMonsters);
        BindBattleTypeButton(SceneObject.GetRequired<Label>("TitleBar/BtnBattleType/Text"));
        BindPvpAttributeScalingButton(SceneObject.GetRequired<Label>("TitleBar/BtnAttrDis/Text"));

        // Only one panel can be open, because the panels overlap.
        void ShowOnly(SceneObject panel) => (other.Active, settings.Active, tips.Active) = (panel == other, panel == settings, panel == tips);
    }

    private void BindBattleTypeButton(Label label)
    {
        static BATTLE_TYPE GetSavedBattleType() => (BATTLE_TYPE)BattleHelper.GetEditorPrefsBattleType();
        void UpdateLabel() => label.Text = GetSavedBattleType() == BATTLE_TYPE.PVP ? "PVP" : "PVE";
        UpdateLabel();
        SceneObject.AddClickHandler("TitleBar/BtnBattleType", () =>
        {
            BattleHelper.SaveEditorPrefsBattleType((int)(GetSavedBattleType() == BATTLE_TYPE.PVE ? BATTLE_TYPE.PVP : BATTLE_TYPE.PVE));
            UpdateLabel();
        });
    }

    private void BindPvpAttributeScalingButton(Label label)
    {
        void UpdateLabel() => label.Text = ClientPlayer.AttrDiscountType == AttrDiscountType.PvpFair ? "AttrDis" : "NoAttrDis";
        UpdateLabel();
        SceneObject.AddClickHandler("TitleBar/BtnAttrDis", () =>
        {
            ClientPlayer.AttrDiscountType = ClientPlayer.AttrDiscountType == AttrDiscountType.None ? AttrDiscountType.PvpFair : AttrDiscountType.None;
            UpdateLabel();
        });
    }

    /// <summary>Shows a message for a few seconds.</summary>
    private void ShowMessage(string text) => ShowMessage(text, Palette.Cream);

    /// <summary>Shows an error message for a few seconds.</summary>
    private void ShowError(string text) => ShowMessage(text, Palette.Peach);

    private void ShowMessage(string text, Color color)
    {
        (_messageLabel.Text, _messageLabel.Color, _messageLabel.IsPlainText) = (text, color, true);
        (_messageEndTime, _pendingError) = (Clock.RealTime + MessageDurationSeconds, null);
    }

    /// <summary>Parses an integer. If the text is invalid, shows an error and returns false.</summary>
    private bool TryParseIntegerOrShowError(string text, out int number)
    {
        if (int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out number))
            return true;
        string errorText = $"\"{text}\" is not an integer.";
        GameLog.LogError(errorText);
        ShowError(errorText);
        return false;
    }
}
