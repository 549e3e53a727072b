using Frameward.Game.Battle.Ai;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Flow.Entrances;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Config.Database;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Units;
using Frameward.ContentPipeline;
using Frameward.Game.Shell.LuaHost;
using Frameward.Game.Shell.Resources;

namespace Frameward.App.Editor;

// The controls for the hero's class, weapon and allies, and for reloading the content.
public partial class BattleEditorView
{
    private const string BattleViewName = "BattleView";

    // The text colours for the weapon id.
    private static readonly Color CurrentWeaponTextColor = Color.FromRgb(0x8CC0FF), NewWeaponTextColor = Color.FromRgb(0x7EEC96),
        InvalidWeaponTextColor = Color.FromRgb(0xFF6B78);

    private readonly List<int> _classIds = []; // in the order of the dropdown options
    private Dropdown _classDropdown = null!;
    private TextField _weaponField = null!;
    private int m_InitJobId;
    private int m_InitOptionIndex;

    private int SelectedClassId => _classIds.ElementAtOrDefault(_classDropdown.SelectedIndex);

    /// <summary>Reloads the content, then recreates the hero and all monsters with the stored settings.</summary>
    public void Reload()
    {
        TestBattleEntrance.FieldReadType = (BATTLE_TYPE)BattleHelper.GetEditorPrefsBattleType();
        _messageEndTime = 0;
        HideSkillPanels();
        bool hasNewContent = RepackChangedContent(); // before anything is discarded, because file errors can prevent the packing
        Scene?.DisposeLifeObjects();
        BattleView.Ornament.HideAllBossInfo();
        ResourcesManager.Instance.UnloadAllAssets();
        BattleHelper.ClearSkillActionDataMap();
        AgentBlackboard.Instance.ClearTrees();
        DataManager.Instance.Reset();
        if (hasNewContent)
        {
            DBService.Instance.CloseDB(); // another game may have replaced the file
            GameUtil.WriteDbFiles();
            ShowMessage("The changed files have been loaded.");
            ShowFirstContentWarning();
        }
        DataManager.Instance.InitConfig(RecreateUnits, ExitToLogin);
    }

    /// <summary>
    /// Repacks content files that have changed. Returns whether the package is newer than the loaded one, also if another game has packed it. Does nothing outside
    /// a source checkout. If the files contain errors or the package cannot be written, shows an error and keeps the previous package.
    /// </summary>
    private static bool RepackChangedContent()
    {
        if (Path.GetFullPath(Application.ContentPath) != ContentPackage.Path)
            return false;
        Assets.CloseContentPackage();
        try
        {
            var previousPackageTime = ContentPackage.PreparedPackageTime;
            return ContentPackage.EnsureUpToDate() && ContentPackage.PreparedPackageTime != previousPackageTime;
        }
        catch (Exception e) when (AtomicFile.IsFileSystemError(e))
        {
            Log.Error("The changed files cannot be loaded: " + e.Message);
            return false;
        }
    }

    /// <summary>Shows the first warning about the content, because invalid values may otherwise go unnoticed.</summary>
    private void ShowFirstContentWarning()
    {
        if (Path.GetFullPath(Application.ContentPath) == ContentPackage.Path && ContentPacker.ReadWarnings(ContentPackage.Path) is [var first, ..])
            _pendingError ??= first.ToString();
    }

    private void RecreateUnits()
    {
        m_InitJobId = GetClassIdOrDefault(SelectedClassId);
        BattleHelper.SaveEditorPrefsJobId(m_InitJobId);
        _cachedSkillPage = null;
        BattleFactory.CreateTestPlayerData(m_InitJobId, false);
        _battle!.CreateMainActor();
        Init();
        BattleView.SetActor(Hero, true);
        BattleView.Camera.ResetConfigData();
        // Recreate the battle view, because it still shows the cooldowns and buffs of the previous hero.
        GameLuaBridge.DestroyView(BattleViewName);
        BattleManager.Instance.LoadBattleView();
        GameLuaBridge.BattleViewStartTick();
        BattleFactory.RefreshSkillView();
        BattleManager.Instance.PrepareStart();
        Hero?.ShieldController.UpdateLogic(0);
        GameLuaBridge.CheckAutoFightPresKey(); // otherwise, the new hero would not continue the auto-battle
    }

    /// <summary>Returns the given class id, or the editor's default class if the class does not exist, for example because it has been removed.</summary>
    private static int GetClassIdOrDefault(int id) =>
        DataManager.GetContainer<JobsConfig>().GetData(id) != null ? id : DataManager.GetContainer<BattleGlobalsConfig>().Global.battleEditorJobId;

    private void BindActorControls()
    {
        var toolBar = SceneObject.GetRequired("ToolBar");
        (_classDropdown, _weaponField) = (toolBar.GetRequired<Dropdown>("Actor/Dropdown"), toolBar.GetRequired<TextField>("Actor/InputWeapon"));
        toolBar.AddClickHandler("Actor/BtnEquip", Equip);
        toolBar.BindToggle("Actor/TogNoCd", IsNoCd, isOn =>
        {
            IsNoCd = isOn;
            GameLog.LogFormat("OnToggleNoCdValueChange: {0}", isOn);
        });
        toolBar.AddClickHandler("BtnAddFriends", () => BattleFactory.CreateFriendPlayerData(SelectedClassId, true));
        toolBar.AddClickHandler("BtnClearCD", () => Hero?.ForceClearAllSkillCD());

        m_InitJobId = GetClassIdOrDefault(BattleHelper.GetEditorPrefsJobId());
    }

    private void InitActorControls()
    {
        var jobs = DataManager.GetContainer<JobsConfig>().GetDatas();
        _classIds.Clear();
        _classIds.AddRange(jobs.Keys);
        _classDropdown.Options = [.. jobs.Values.Select(job => $"{job.id}_{LanguagesConfig.Localize(job.name)}")];
        m_InitOptionIndex = _classIds.IndexOf(m_InitJobId);
        if (m_InitOptionIndex >= 0)
            _classDropdown.SelectedIndex = m_InitOptionIndex;

        int weaponId = BattleHelper.GetEditorPrefsWeaponId(LocalHeroClassId);
        if (weaponId == 0)
            weaponId = jobs.GetValueOrDefault(m_InitJobId)?.weaponEquipId ?? 0;
        _weaponField.Text = weaponId == 0 ? "" : weaponId.ToString();
        SetWeaponTextColor(EquipmentExists(weaponId) ? CurrentWeaponTextColor : InvalidWeaponTextColor);
    }

    private void Equip()
    {
        if (_weaponField.Text == "" || !TryParseIntegerOrShowError(_weaponField.Text, out int id) || id == 0)
            return;
        if (!EquipmentExists(id))
        {
            SetWeaponTextColor(InvalidWeaponTextColor);
            ShowError($"Equipment {id} does not exist.");
            return;
        }
        SetWeaponTextColor(NewWeaponTextColor);
        BattleHelper.SaveEditorPrefsWeaponId(SelectedClassId, id); // the next reload creates a hero of this class
        ShowMessage($"Weapon {id} will be equipped on the next reload.");
    }

    private void SetWeaponTextColor(Color color) => _weaponField.SceneObject.GetOrAdd<Label>().Color = color;

    private static bool EquipmentExists(int id) => DataManager.GetContainer<EquipsConfig>().GetData(id) != null;
}
