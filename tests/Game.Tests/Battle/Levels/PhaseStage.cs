using Netprotocol;

namespace Frameward.Game.Tests.Battle.Levels;

/// <summary>An arena in which a phase of the test's own has just been entered, with scripts that note what they are told.</summary>
/// <remarks>The server lists the entities with ids below 100, and takes the ids of a wave's "Groups" for its monsters.</remarks>
public sealed class PhaseStage
{
    private readonly ScriptHost _scripts = new SceneObject("Application").Add<ScriptHost>();

    public PhaseStage(string entities = "", string behaviors = "", bool timely = false, Action<BattleInfo>? server = null)
    {
        string file = $$"""
            {
              "PrefabPath": "Scene/Arena", "XSize": [0, 30], "YSize": [5, -5], "BirthPosition": [{ "Position": [5, 0, 0] }], "Entitys": [{{entities}}],
              "PhaseGroups": [{ "Phases": [{}, { "GlobalId": 1, "IsTimelyCreateMonster": {{(timely ? "true" : "false")}}, "behaviors": [{{behaviors}}] }] }]
            }
            """;
        var listed = LevelSceneDatabase.Read("Arena", file).Entitys.Where(entity => entity.Globalid < 100).Select(Describe);
        Arena = new Arena(new ArenaSetup
        {
            Heroes = ["Blade", "Lamplighter"],
            Files = new MemorySource { ["Config/LevelScene/Arena.json"] = file },
            Server = info =>
            {
                info.LevelInfo.RoomInfos[0].SceneInfo.NormalList.Add(new BattlePhaseInfo { Id = 1, EntityList = { listed } });
                server?.Invoke(info);
            },
        });
        _scripts.OpenLua().DoString("""
            for name in ([[Mark UpdatePassPhase BattleViewPhaseActionShow ShowView HideView BattleFogViewSetHide ShowDialogView GuideMove GuideCombo
                SendGuideEvent ShowGuideTip BattleViewShowSlot BubbletShowSlot SetViewInteractable ShowPvpWait]]):gmatch("%S+") do
              CsharpBridge[name] = function(...) note(name, ...) end
            end
            """);
        Room.GotoDestPhase(1);
    }

    public Arena Arena { get; }
    public BattleScene Scene => Arena.Scene;
    public LevelSceneData Room => Scene.Room.SceneData;
    public List<BattleMonster> Living => Scene.GetAllMonster().FindAll(monster => monster.IsAlive());

    /// <summary>A spawn point whose monsters stand still.</summary>
    public static string Spawn(int id, float x, string waves, string more = "") =>
        $$"""{ "Globalid": {{id}}, "Type": 1, "Position": [{{x}}, 0, 0], "IsDisabledAIOnCreat": true, "Waves": [{{waves}}], {{more}} },""";

    public static string Wave(int[] monsters, string more = "") =>
        $$"""{ "Groups": [{{string.Join(',', monsters.Select(id => $$"""{ "ID": {{id}} }"""))}}], {{more}} },""";

    public string Notes() => _scripts.Notes();

    public void KillAll() => Living.ForEach(monster => monster.ForceKill());

    private static BattleEntityInfo Describe(LevelSceneEntityDatabase entity)
    {
        var info = new BattleEntityInfo { Id = entity.Globalid, RegionInfo = new RegionInfo { ConfigId = entity.Resid } };
        foreach (var wave in (entity as LevelSceneMonsterDatabase)?.Waves ?? [])
            info.MonsterGroupList.Add(new MonsterGroupInfo
            {
                MonsterList = { wave.Groups.Select(group => new MonsterInfo { ConfigId = group.ID, BaseInfo = new EntityBaseInfo() }) },
            });
        return info;
    }
}
