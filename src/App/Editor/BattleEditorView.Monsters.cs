/*
 * Lets the user pick, spawn and store monsters, and change the AI of those in the scene.
 * InitMonsterControls fills the monster and behaviour tree lists and restores the stored AI
 * settings, after which typing in the search field filters the monsters by id. Monsters added by
 * button go into the scene and into the stored list, which SpawnSavedMonsters later reads to
 * recreate them. For recordings, the spawned list is also written to a separate file with the
 * recording's name, so that a replay gets the same monsters even if the stored list has changed
 * since.
 */
using Frameward.Game.Battle.Ai;
using Frameward.Game.Battle.Ai.Trees;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Flow.Entrances;
using Frameward.Game.Battle.Flow.Modes;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Resources;
using Netprotocol;
using Newtonsoft.Json;

namespace Frameward.App.Editor;

// The controls for adding monsters and changing their AI.
public partial class BattleEditorView
{
    /// <summary>The content folder that contains the editor's behaviour trees.</summary>
    public const string TreePath = $"{BehaviorTree.Folder}/{EditorBehaviorTreeSubfolder}";

    /// <summary>
    /// Relative to the behaviour tree folder. TreePath uses it to find the files, and
    /// ApplyBehaviorTreeToMonsters puts it in front of the tree name passed to an agent.
    /// </summary>
    private const string EditorBehaviorTreeSubfolder = "Monster/BattleEditor";
    private const string AiSkillPreferenceKey = "BattleEditorMonsterSkill", BehaviorTreePreferenceKey = "BattleEditorMonsterTree";

    /// <summary>The uid of a monster is this value plus its config id. Uids must be the same in a replay and must not match any player's uid.</summary>
    private const ulong MonsterUidOffset = 1UL << 32;

    public static string EditorAiSkill = "";
    public static string EidtorAiTree = "";

    /// <summary>
    /// The ids that match the latest search, in display order. The list view reads its entries from
    /// here, so each change must be followed by FillList.
    /// </summary>
    public readonly List<int> monsterIdList = [];
    /// <summary>
    /// The config id of the monster to add, or 0 if none is selected.
    /// </summary>
    public int selectMonsterId;

    private readonly List<string> m_TreeList = [];
    /// <summary>
    /// The list that SpawnSavedMonsters used. SaveRecordedMonsters writes it for the recording, so
    /// it must be set before a recording is remembered.
    /// </summary>
    private EditorMonsterPresData _spawnedMonsters = new();
    private UICircularScrollView _monsterList = null!, _behaviorTreeList = null!;
    private TextField _monsterSearchField = null!, _aiSkillField = null!, _behaviorTreeField = null!;
    private Label _monsterNameLabel = null!;
    private Toggle _aiToggle = null!;

    /// <summary>
    /// Looks up the container on each access, so no reference to old data is kept when a reload
    /// resets the configuration.
    /// </summary>
    private static MonstersConfig MonsterConfigs => DataManager.GetContainer<MonstersConfig>();

    /// <summary>Lists all monsters whose id contains the given text. Monsters without a model are omitted.</summary>
    public void RefreshMonster(string filter)
    {
        monsterIdList.Clear();
        // Matches anywhere in the id: "12" finds 12, 112 and 1203. An empty filter matches every
        // id.
        foreach (var (id, monster) in MonsterConfigs.GetDatas())
            if (!string.IsNullOrEmpty(monster.resId) && id.ToString().Contains(filter, StringComparison.Ordinal))
                monsterIdList.Add(id);
        // Selects a default only for an unfiltered list without a selection, so typing a search
        // text does not replace the user's choice.
        if (filter == "" && selectMonsterId == 0 && monsterIdList is [var first, ..])
            SelectMonster(first);
        FillList(_monsterList, monsterIdList, GetMonsterDisplayName, SelectMonster);
    }

    /// <summary>Spawns a monster that faces left.</summary>
    public void AddMonster(int monsterId, FVector3 pos)
    {
        if (MonsterConfigs.GetData(monsterId) is not { } config || Scene is not { } scene)
            return;
        // The uid depends only on the config id, which makes it repeatable in a replay. Config id
        // 1001, for example, gives 4294967296 + 1001 = 4294968297.
        var info = new MonsterInfo { ConfigId = monsterId, BaseInfo = new EntityBaseInfo { Uid = MonsterUidOffset + (uint)monsterId } };
        var monster = scene.CreateMonster(new LevelMonsterData(info, config), null, pos, new FVector3(0f, -90f, 0f), _aiToggle.IsOn);
        // Reuses a monitor that is already on the model and overwrites its values. Without a
        // model, the monster still exists but gets no monitor.
        if (monster.Avatar.m_RootTransform?.GetOrAdd<BattleEditorMonster>() is { } inspector)
            (inspector.UnitAttrId, inspector.m_Monster, inspector.Level) = (monster.Attr.UnitAttrId, monster, config.lv);
    }

    private void BindMonsterControls()
    {
        var tools = SceneObject.GetRequired("ToolBar/Enemy");
        (_monsterSearchField, _monsterNameLabel, _aiToggle) = (tools.GetRequired<TextField>("InputSearch"), tools.GetRequired<Label>("BtnEnemy/LabName"),
            tools.GetRequired<Toggle>("ToggleAI"));
        (_aiSkillField, _behaviorTreeField) = (tools.GetRequired<TextField>("MonsterSkillObj/InputAISkill"),
            tools.GetRequired<TextField>("MonsterTreeObj/InputAISearch"));
        _monsterList = tools.GetRequired("EnemyList").GetOrAdd<UICircularScrollView>();
        _behaviorTreeList = tools.GetRequired("MonsterTreeObj/AIList").GetOrAdd<UICircularScrollView>();

        _monsterSearchField.Changed.Add(SearchMonsters);
        // Focusing a field toggles its list, so it also closes a list that is already open.
        // SearchMonsters makes up for this once the user types.
        _monsterSearchField.FocusGained.Add(_monsterList.SceneObject.ToggleActive);
        _behaviorTreeField.FocusGained.Add(_behaviorTreeList.SceneObject.ToggleActive);
        tools.AddClickHandler("BtnEnemy", _monsterList.SceneObject.ToggleActive);
        tools.AddClickHandler("BtnAdd", SpawnAndSaveSelectedMonster);
        tools.AddClickHandler("BtnRunAI", () => Scene?.SetAllMonsterAiEnable(true));
        tools.AddClickHandler("BtnStopAI", () => Scene?.SetAllMonsterAiEnable(false));
        tools.AddClickHandler("MonsterSkillObj/BtnMonsterSkill", SetMonsterAiSkill);
        tools.AddClickHandler("MonsterTreeObj/BtnMonsterTree", ApplyBehaviorTreeToMonsters);
    }

    private void InitMonsterControls()
    {
        _monsterSearchField.Text = "";
        // Must be cleared before RefreshMonster, which selects the first monster only if nothing
        // is selected.
        selectMonsterId = 0;
        _monsterList.SceneObject.Active = _behaviorTreeList.SceneObject.Active = false;
        RefreshMonster("");
        m_TreeList.Clear();
        // The extension is added for display. ApplyBehaviorTreeToMonsters removes it again before
        // loading.
        m_TreeList.AddRange(GameApi.GetFileNamesWithoutExtension(TreePath + "/").Select(name => name + ".xml"));
        FillList(_behaviorTreeList, m_TreeList, name => name, name => _behaviorTreeField.Text = name);
        // Restores the field and the static value together, so that both match the stored
        // preference.
        _behaviorTreeField.Text = EidtorAiTree = Preferences.GetString(BehaviorTreePreferenceKey);
        _aiSkillField.Text = EditorAiSkill = Preferences.GetInt(AiSkillPreferenceKey).ToString();
    }

    /// <summary>Fills a selection list. Clicking an entry selects it and closes the list.</summary>
    private static void FillList<T>(UICircularScrollView list, List<T> entries, Func<T, string> title, Action<T> onPick) =>
        list.Init(entries.Count, (item, index) =>
    {
        // The list view numbers its items from 1, so item 1 shows entries[0].
        T entry = entries[index - 1];
        item.GetRequired<Label>("name").Text = title(entry);
        Signal click = item.GetOrAdd<Button>().Click;
        // An item may have been filled before, for example by an earlier search. Without clearing,
        // a click would also run the old handler and pick the previous entry.
        click.Clear();
        click.Add(() =>
        {
            onPick(entry);
            list.SceneObject.Active = false;
        });
    });

    private void SearchMonsters(string filter)
    {
        // Filters first, because the visibility and the error below depend on the new number of
        // matches.
        RefreshMonster(filter);
        // An empty filter leaves the visibility alone, so that clearing the field does not open or
        // close the list.
        if (filter != "") // focusing the text field may have hidden the list
            _monsterList.SceneObject.Active = monsterIdList.Count > 0;
        if (monsterIdList.Count == 0)
            ShowError($"No monster id contains \"{filter}\".");
    }

    private void SelectMonster(int id) => (selectMonsterId, _monsterNameLabel.Text) = (id, GetMonsterDisplayName(id));

    private static string GetMonsterDisplayName(int id) => $"{id}_{LanguagesConfig.Localize(MonsterConfigs.GetData(id)?.name)}";

    private void SpawnAndSaveSelectedMonster()
    {
        // The monster appears at the hero's ground position, so nothing happens without a hero or
        // a selection.
        if (selectMonsterId == 0 || Hero?.GroundPosition is not { } position)
            return;
        AddMonster(selectMonsterId, position);
        // If the stored list cannot be read, the new monster stays in the scene but is not saved,
        // and the unreadable data is not overwritten.
        if (LoadSavedMonsters() is not { } stored)
            return;
        stored.monsterInfo.Add((selectMonsterId, position.x, position.y, position.z));
        BattleHelper.SaveEditorPrefsMonsterData(stored);
    }

    /// <summary>Spawns the saved monsters. In a replay, spawns the monsters that were saved when the recording started.</summary>
    private void SpawnSavedMonsters()
    {
        // Uses the first list available: that of the replay, then the stored one, then an empty
        // one. A replay without a readable list thus gets the currently stored monsters.
        _spawnedMonsters = LoadRecordedMonsters() ?? LoadSavedMonsters() ?? new();
        foreach (var (id, x, y, z) in _spawnedMonsters.monsterInfo)
            AddMonster(id, new FVector3(x, y, z));
    }

    /// <summary>Returns the monsters of the replay that is playing. Returns null outside replays, and for older recordings, which have no list of monsters.</summary>
    private static EditorMonsterPresData? LoadRecordedMonsters()
    {
        // The monsters' file is found through the file name of the replay alone, which is the name
        // SaveRecordedMonsters used.
        if (BattleManager.Instance.m_BattleEntrance is not RecordBattleEntrance { ReplayPath: { } replay } || !File.Exists(GetRecordedMonstersPath(replay)))
            return null;
        try
        {
            return JsonConvert.DeserializeObject<EditorMonsterPresData>(File.ReadAllText(GetRecordedMonstersPath(replay)));
        }
        catch (Exception e) when (e is JsonException || AtomicFile.IsFileSystemError(e))
        {
            // Only logs the error, because the caller can continue with the stored monsters.
            Log.Error("Cannot read the monsters of the recording: " + e.Message);
            return null;
        }
    }

    /// <summary>
    /// Returns the path of the file with the monsters of a recording. This file is not next to the recording, because scripts can play every file there.
    /// </summary>
    private static string GetRecordedMonstersPath(string recordingPath) =>
        $"{Application.UserDataFolder}/gameres/editorMonsters/{Path.GetFileName(recordingPath)}";

    /// <summary>Saves the spawned monsters for the recording that has just started.</summary>
    private void SaveRecordedMonsters(string recordingPath)
    {
        try
        {
            AtomicFile.Write(GetRecordedMonstersPath(recordingPath), GameUtil.GetBytes(JsonConvert.SerializeObject(_spawnedMonsters)));
        }
        catch (Exception e) when (AtomicFile.IsFileSystemError(e))
        {
            // The recording itself is unaffected. Its replay then finds no list and uses the
            // stored monsters.
            Log.Error("Cannot save the monsters of the recording: " + e.Message);
        }
    }

    private EditorMonsterPresData? LoadSavedMonsters()
    {
        try
        {
            return BattleHelper.GetEditorPrefsMonsterData();
        }
        catch (JsonException e)
        {
            Log.Error("Cannot read the editor's stored monsters: " + e.Message);
            // Also shown in the editor, because saving further monsters fails until the user
            // clears the stored data.
            ShowError("Cannot read the stored monsters. Clear them under Stored.");
            return null;
        }
    }

    private void ClearSavedMonsters()
    {
        // Changes only the stored list. Monsters in the scene stay until a reload recreates them.
        BattleHelper.ClearEditorPrefsMonsterData();
        ShowMessage("The monsters will be removed on the next reload.");
    }

    private void SetMonsterAiSkill()
    {
        EditorAiSkill = _aiSkillField.Text;
        int skillId = 0;
        // Empty text is tested first, so it shows no error and leaves skillId at 0.
        bool isNumber = EditorAiSkill != "" && TryParseIntegerOrShowError(EditorAiSkill, out skillId);
        Preferences.Set(AiSkillPreferenceKey, skillId);
        // The value is already stored here, even if no monster gets it. Empty text stores 0 and
        // stops; "0" stores 0 and is applied without a lookup; another number is applied only if
        // the skill exists.
        if (!isNumber || skillId != 0 && FindSkillOrShowError(skillId) == null)
            return;
        ApplyToMonsterAgents($"Skill {skillId}", agent => agent.Action_SetCustomField(BehaviorTree.EditorSkillIdFieldName, skillId));
    }

    private void ApplyBehaviorTreeToMonsters()
    {
        if (_behaviorTreeField.Text == "")
            return;
        EidtorAiTree = _behaviorTreeField.Text;
        // Stored before the tree is checked, so a name that is not found still reappears in the
        // field the next time the controls are initialized.
        Preferences.Set(BehaviorTreePreferenceKey, EidtorAiTree);
        _behaviorTreeList.SceneObject.Active = false;
        // Accepts names with or without the extension: "Patrol.xml " becomes "Patrol", and agents
        // receive "Monster/BattleEditor/Patrol".
        string name = EidtorAiTree.Replace(".xml", "").Trim();
        // Loads the tree only to check that it exists and has content. Agents are given its name,
        // not this text.
        if (string.IsNullOrEmpty(ResourcesManager.Instance.LoadConfig(name, TreePath, false)))
        {
            ShowError($"Behaviour tree \"{name}\" not found in {TreePath}.");
            return;
        }
        ApplyToMonsterAgents($"Behaviour tree {name}", agent => agent.Action_ChangeBT($"{EditorBehaviorTreeSubfolder}/{name}"));
    }

    /// <summary>Changes the AI of all living monsters. New monsters are skipped, because they have no AI until their first logic step.</summary>
    private void ApplyToMonsterAgents(string setting, Action<MainAgent> apply)
    {
        var livingMonsters = (Scene?.GetAllMonster() ?? []).Where(monster => !monster.IsDead() && !monster.IsReadyDead());
        // OfType drops monsters whose agent is null. ToList fixes the selection before any agent
        // is changed, so the message counts exactly the agents that were changed.
        var agents = livingMonsters.Select(monster => monster.Agent).OfType<MainAgent>().ToList();
        agents.ForEach(apply);
        ShowMessage($"{setting} was set for {agents.Count} {(agents.Count == 1 ? "monster" : "monsters")}.");
    }
}
