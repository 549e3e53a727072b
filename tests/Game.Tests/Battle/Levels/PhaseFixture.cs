using Netprotocol;

namespace Frameward.Game.Tests.Battle.Levels;

/// <summary>A test battle in a custom level phase. Records calls to selected script functions.</summary>
public sealed class PhaseFixture
{
    private readonly TestScriptHost _scripts = new SceneObject("Application").Add<TestScriptHost>();

    public PhaseFixture(string entitiesJson = "", string behaviorsJson = "", bool isTimely = false, Action<BattleInfo>? changeServerInfo = null)
    {
        string phases = $$"""[{}, { "GlobalId": 1, "IsTimelyCreateMonster": {{(isTimely ? "true" : "false")}}, "behaviors": [{{behaviorsJson}}] }]""";
        string file = $$"""
            {
              "PrefabPath": "Scene/Arena", "XSize": [0, 30], "YSize": [5, -5], "BirthPosition": [{ "Position": [5, 0, 0] }], "Entitys": [{{entitiesJson}}],
              "PhaseGroups": [{ "Phases": {{phases}} }], "ShopPhases": {{phases}}
            }
            """;
        // In these tests, entities with ids of 100 and above are added later by a level action, so they are not part of the server's list.
        var serverEntities = LevelSceneDatabase.Read("Arena", file).Entitys.Where(entity => entity.Globalid < 100).Select(CreateEntityInfo);
        Arena = new Arena(new ArenaSetup
        {
            Heroes = ["Blade", "Lamplighter"],
            Files = new MemorySource { ["Config/LevelScene/Arena.json"] = file },
            ModifyBattleInfo = info =>
            {
                info.LevelInfo.RoomInfos[0].SceneInfo.NormalList.Add(new BattlePhaseInfo { Id = 1, EntityList = { serverEntities } });
                changeServerInfo?.Invoke(info);
            },
        });
        _scripts.CreateLua().DoString("""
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
    public List<BattleMonster> LivingMonsters => Scene.GetAllMonster().FindAll(monster => monster.IsAlive());

    /// <summary>Returns the JSON of a spawn point whose monsters have their AI disabled.</summary>
    public static string CreateSpawnJson(int id, float x, string waves, string extraFields = "") =>
        $$"""{ "Globalid": {{id}}, "Type": 1, "Position": [{{x}}, 0, 0], "IsDisabledAIOnCreat": true, "Waves": [{{waves}}], {{extraFields}} },""";

    public static string CreateWaveJson(int[] monsters, string extraFields = "") =>
        $$"""{ "Groups": [{{string.Join(',', monsters.Select(id => $$"""{ "ID": {{id}} }"""))}}], {{extraFields}} },""";

    public string TakeRecordedCalls() => _scripts.TakeRecordedCalls();

    public void KillAllMonsters() => LivingMonsters.ForEach(monster => monster.ForceKill());

    private static BattleEntityInfo CreateEntityInfo(LevelSceneEntityDatabase entity)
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
