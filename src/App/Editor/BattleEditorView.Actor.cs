using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Flow.Entrances;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Units;
using Frameward.ContentPipeline;
using Frameward.Game.Shell.LuaHost;
using Frameward.Game.Shell.Resources;

namespace Frameward.App.Editor;

// The hero: its job and weapon, its friends, and how it is made anew.
public partial class BattleEditorView
{
    private const string ScriptedView = "BattleView";

    // The colours of a weapon's id, light enough for a dark field
    private static readonly Color Blue = Color.FromRgb(0x8CC0FF), Green = Color.FromRgb(0x7EEC96), Red = Color.FromRgb(0xFF6B78);

    private readonly List<int> _jobIds = []; // of the options
    private Dropdown _jobs = null!;
    private TextField _weapon = null!;
    private int m_InitJobId;
    private int m_InitOptionIndex;

    private int ChosenJobId => _jobIds.ElementAtOrDefault(_jobs.SelectedIndex);

    /// <summary>Reads the tables, timelines and trees again, and makes the hero and the monsters as they are stored now.</summary>
    public void Reload()
    {
        TestBattleEntrance.FieldReadType = (BATTLE_TYPE)BattleHelper.GetEditorPrefsBattleType();
        _messageEnds = 0;
        HideSkillPanels();
        Scene?.DisposeLifeObjects();
        BattleView.Ornament.HideAllBossInfo();
        ResourcesManager.Instance.UnloadAllAssets();
        BattleHelper.ClearSkillActionDataMap();
        DataManager.Instance.Reset();
        PackChanges();
        DataManager.Instance.InitConfig(Rebuild, Leave);
    }

    /// <summary>In a checkout, brings into the package and the database what the designer has saved meanwhile. With mistakes, the old files stay.</summary>
    private void PackChanges()
    {
        if (Path.GetFullPath(Application.DataPath) != ContentPackage.Path)
            return;
        var packed = File.GetLastWriteTimeUtc(ContentPackage.Path);
        Assets.ClosePackage();
        if (!ContentPackage.Refresh() || File.GetLastWriteTimeUtc(ContentPackage.Path) == packed)
            return;
        GameUtil.WriteDbFiles();
        Say("The changed files are read.");
        NoteWarnings();
    }

    /// <summary>The battle passes over some mistakes without a word, so that the designer would wait for something that never comes.</summary>
    private void NoteWarnings()
    {
        if (Path.GetFullPath(Application.DataPath) == ContentPackage.Path && ContentPacker.WarningsOf(ContentPackage.Path) is [var first, ..])
            _loggedError ??= first.ToString();
    }

    private void Rebuild()
    {
        m_InitJobId = ChosenJobId;
        BattleHelper.SaveEditorPrefsJobId(m_InitJobId);
        BattleFactory.CreateTestPlayerData(m_InitJobId, false);
        _battle!.CreateMainActor();
        Init();
        BattleView.SetActor(Hero, true);
        BattleView.Camera.ResetConfigData();
        // The scripts' view still shows the cooldowns and buffs of the hero that is gone.
        GameLuaBridge.DestroyView(ScriptedView);
        BattleManager.Instance.LoadBattleView();
        GameLuaBridge.BattleViewStartTick();
        BattleFactory.RefreshSkillView();
        BattleManager.Instance.PrepareStart();
        Hero?.ShieldController.UpdateLogic(0);
    }

    private void WireActor()
    {
        var toolBar = Object.Need("ToolBar");
        (_jobs, _weapon) = (toolBar.Need<Dropdown>("Actor/Dropdown"), toolBar.Need<TextField>("Actor/InputWeapon"));
        toolBar.OnClick("Actor/BtnEquip", Equip);
        toolBar.OnSwitch("Actor/TogNoCd", IsNoCd, isOn =>
        {
            IsNoCd = isOn;
            GameLog.LogFormat("OnToggleNoCdValueChange: {0}", isOn);
        });
        toolBar.OnClick("BtnAddFriends", () => BattleFactory.CreateFriendPlayerData(ChosenJobId, true));
        toolBar.OnClick("BtnClearCD", () => Hero?.ForceClearAllSkillCD());

        m_InitJobId = BattleHelper.GetEditorPrefsJobId();
        if (DataManager.GetContainer<JobsConfig>().GetData(m_InitJobId) == null)
            m_InitJobId = DataManager.GetContainer<BattleGlobalsConfig>().Global.battleEditorJobId;
    }

    private void InitActor()
    {
        var jobs = DataManager.GetContainer<JobsConfig>().GetDatas();
        _jobIds.Clear();
        _jobIds.AddRange(jobs.Keys);
        _jobs.Options = [.. jobs.Values.Select(job => $"{job.id}_{LanguagesConfig.TextOf(job.name)}")];
        m_InitOptionIndex = _jobIds.IndexOf(m_InitJobId);
        if (m_InitOptionIndex >= 0)
            _jobs.SelectedIndex = m_InitOptionIndex;

        int weaponId = BattleHelper.GetEditorPrefsWeaponId(MainJobId);
        if (weaponId == 0)
            weaponId = jobs.GetValueOrDefault(m_InitJobId)?.weaponEquipId ?? 0;
        _weapon.Text = weaponId == 0 ? "" : weaponId.ToString();
        ColorWeapon(IsEquipment(weaponId) ? Blue : Red);
    }

    private void Equip()
    {
        if (_weapon.Text == "" || !ReadNumber(_weapon.Text, out int id) || id == 0)
            return;
        if (!IsEquipment(id))
        {
            ColorWeapon(Red);
            Refuse($"There is no equipment {id}.");
            return;
        }
        ColorWeapon(Green);
        BattleHelper.SaveEditorPrefsWeaponId(MainJobId, id);
        Say($"The hero takes weapon {id} at the next reload.");
    }

    private void ColorWeapon(Color color) => _weapon.Object.GetOrAdd<Label>().Color = color;

    private static bool IsEquipment(int id) => DataManager.GetContainer<EquipsConfig>().GetData(id) != null;
}
