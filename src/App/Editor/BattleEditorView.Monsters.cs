using Frameward.Game.Battle.Ai;
using Frameward.Game.Battle.Ai.Trees;
using Frameward.Game.Battle.Flow.Modes;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Resources;
using Netprotocol;
using Newtonsoft.Json;

namespace Frameward.App.Editor;

// Placing monsters, and telling them what to do.
public partial class BattleEditorView
{
    /// <summary>Where the editor's behaviour trees lie in the package.</summary>
    public const string TreePath = $"{BehaviorTree.Folder}/{TreeFolder}";

    private const string TreeFolder = "Monster/BattleEditor";
    private const string MonsterSkillKey = "BattleEditorMonsterSkill", MonsterTreeKey = "BattleEditorMonsterTree";

    /// <summary>A monster's uid is this plus its kind: no player's, and the same when a record is played in another run.</summary>
    private const ulong MonsterUids = 1UL << 32;

    public static string EditorAiSkill = "";
    public static string EidtorAiTree = "";

    public readonly List<int> monsterIdList = [];
    public int selectMonsterId;

    private readonly List<string> m_TreeList = [];
    private UICircularScrollView _monsterList = null!, _treeList = null!;
    private TextField _monsterSearch = null!, _monsterSkill = null!, _tree = null!;
    private Label _monsterName = null!;
    private Toggle _isAiOn = null!;

    private static MonstersConfig Monsters => DataManager.GetContainer<MonstersConfig>();

    /// <summary>Lists the monsters with a model whose id holds the text.</summary>
    public void RefreshMonster(string filter)
    {
        monsterIdList.Clear();
        foreach (var (id, monster) in Monsters.GetDatas())
            if (!string.IsNullOrEmpty(monster.resId) && id.ToString().Contains(filter, StringComparison.Ordinal))
                monsterIdList.Add(id);
        if (filter == "" && selectMonsterId == 0 && monsterIdList is [var first, ..])
            SelectMonster(first);
        Fill(_monsterList, monsterIdList, MonsterTitle, SelectMonster);
    }

    /// <summary>Puts a monster into the room, looking left.</summary>
    public void AddMonster(int monsterId, FVector3 pos)
    {
        if (Monsters.GetData(monsterId) is not { } config || Scene is not { } scene)
            return;
        var info = new MonsterInfo { ConfigId = monsterId, BaseInfo = new EntityBaseInfo { Uid = MonsterUids + (uint)monsterId } };
        var monster = scene.CreateMonster(new LevelMonsterData(info, config), null, pos, new FVector3(0f, -90f, 0f), _isAiOn.IsOn);
        if (monster.Avatar.m_RootTransform?.GetOrAdd<BattleEditorMonster>() is { } inspector)
            (inspector.UnitAttrId, inspector.m_Monster, inspector.Level) = (monster.Attr.UnitAttrId, monster, config.lv);
    }

    private void WireMonsters()
    {
        var tools = Object.Need("ToolBar/Enemy");
        (_monsterSearch, _monsterName, _isAiOn) = (tools.Need<TextField>("InputSearch"), tools.Need<Label>("BtnEnemy/LabName"), tools.Need<Toggle>("ToggleAI"));
        (_monsterSkill, _tree) = (tools.Need<TextField>("MonsterSkillObj/InputAISkill"), tools.Need<TextField>("MonsterTreeObj/InputAISearch"));
        _monsterList = tools.Need("EnemyList").GetOrAdd<UICircularScrollView>();
        _treeList = tools.Need("MonsterTreeObj/AIList").GetOrAdd<UICircularScrollView>();

        _monsterSearch.Changed.Add(Search);
        _monsterSearch.FocusGained.Add(_monsterList.Object.Flip);
        _tree.FocusGained.Add(_treeList.Object.Flip);
        tools.OnClick("BtnEnemy", _monsterList.Object.Flip);
        tools.OnClick("BtnAdd", AddSelectedMonster);
        tools.OnClick("BtnRunAI", () => Scene?.SetAllMonsterAiEnable(true));
        tools.OnClick("BtnStopAI", () => Scene?.SetAllMonsterAiEnable(false));
        tools.OnClick("MonsterSkillObj/BtnMonsterSkill", ForceSkill);
        tools.OnClick("MonsterTreeObj/BtnMonsterTree", ForceTree);
    }

    private void InitMonsterTools()
    {
        _monsterSearch.Text = "";
        selectMonsterId = 0;
        _monsterList.Object.Active = _treeList.Object.Active = false;
        RefreshMonster("");
        m_TreeList.Clear();
        m_TreeList.AddRange(Content.NamesIn(TreePath + "/").Select(name => name + ".xml"));
        Fill(_treeList, m_TreeList, name => name, name => _tree.Text = name);
        _tree.Text = EidtorAiTree;
        _monsterSkill.Text = EditorAiSkill = Preferences.GetInt(MonsterSkillKey).ToString();
    }

    /// <summary>Lets a list offer entries. A click picks one and closes it.</summary>
    private static void Fill<T>(UICircularScrollView list, List<T> entries, Func<T, string> title, Action<T> pick) => list.Init(entries.Count, (item, index) =>
    {
        T entry = entries[index - 1];
        item.Need<Label>("name").Text = title(entry);
        Signal click = item.GetOrAdd<Button>().Click;
        click.Clear();
        click.Add(() =>
        {
            pick(entry);
            list.Object.Active = false;
        });
    });

    private void Search(string filter)
    {
        RefreshMonster(filter);
        if (filter != "") // the click into the field may have closed the list
            _monsterList.Object.Active = monsterIdList.Count > 0;
        if (monsterIdList.Count == 0)
            Refuse($"No monster has \"{filter}\" in its id.");
    }

    private void SelectMonster(int id) => (selectMonsterId, _monsterName.Text) = (id, MonsterTitle(id));

    private static string MonsterTitle(int id) => $"{id}_{LanguagesConfig.TextOf(Monsters.GetData(id)?.name)}";

    private void AddSelectedMonster()
    {
        if (selectMonsterId == 0 || Hero?.GetPosition() is not { } place)
            return;
        AddMonster(selectMonsterId, place);
        if (ReadStoredMonsters() is not { } stored)
            return;
        stored.monsterInfo.Add((selectMonsterId, place.x, place.y, place.z));
        BattleHelper.SaveEditorPrefsMonsterData(stored);
    }

    private void PlaceStoredMonsters()
    {
        foreach (var (id, x, y, z) in ReadStoredMonsters()?.monsterInfo ?? [])
            AddMonster(id, new FVector3(x, y, z));
    }

    private EditorMonsterPresData? ReadStoredMonsters()
    {
        try
        {
            return BattleHelper.GetEditorPrefsMonsterData();
        }
        catch (JsonException e)
        {
            Log.Error("The editor's stored monsters cannot be read: " + e.Message);
            Refuse("The stored monsters cannot be read. Clear them under Stored.");
            return null;
        }
    }

    private void ClearMonsters()
    {
        BattleHelper.ClearEditorPrefsMonsterData();
        Say("The monsters are gone at the next reload.");
    }

    private void ForceSkill()
    {
        EditorAiSkill = _monsterSkill.Text;
        int skillId = 0;
        bool isNumber = EditorAiSkill != "" && ReadNumber(EditorAiSkill, out skillId);
        Preferences.Set(MonsterSkillKey, skillId);
        if (!isNumber || skillId != 0 && FindSkill(skillId) == null)
            return;
        TellMonsters($"Skill {skillId}", agent => agent.Action_SetCustomField(BehaviorTree.EditorSkill, skillId));
    }

    private void ForceTree()
    {
        if (_tree.Text == "")
            return;
        EidtorAiTree = _tree.Text;
        Preferences.Set(MonsterTreeKey, EidtorAiTree);
        _treeList.Object.Active = false;
        string name = EidtorAiTree.Replace(".xml", "").Trim();
        if (string.IsNullOrEmpty(ResourcesManager.Instance.LoadConfig(name, TreePath, false)))
        {
            Refuse($"There is no tree \"{name}\" in {TreePath}.");
            return;
        }
        TellMonsters($"The tree {name}", agent => agent.Action_ChangeBT($"{TreeFolder}/{name}"));
    }

    /// <summary>Says how many have heard: a monster has no agent before its first step.</summary>
    private void TellMonsters(string what, Action<MainAgent> tell)
    {
        var living = (Scene?.GetAllMonster() ?? []).Where(monster => !monster.IsDead() && !monster.IsReadyDead());
        var agents = living.Select(monster => monster.Agent).OfType<MainAgent>().ToList();
        agents.ForEach(tell);
        Say($"{what} is set for {agents.Count} {(agents.Count == 1 ? "monster" : "monsters")}.");
    }
}
