using System.Text;

namespace Frameward.Game.Tests.Battle;

/// <summary>
/// A scene for tests that do not need a battle mode, server, window or scripts. The room is 20 x 10 units, with a wall around it and a pillar from (9, 4) to
/// (11, 6).
/// </summary>
public sealed class TestRoom
{
    public const int Step = 32;

    private static readonly MonsterConfig WalkingMonsterConfig = new()
    {
        id = 1,
        attrId = 1,
        weight = 1000,
        scale = 1,
        walkSpeed = 3,
        canBeAttack = true,
        camp = 1,
        aniClipPath = "test",
        idleAniNames = ["idle"],
        runAniNames = ["run"]
    };

    private static readonly JobConfig HeroClassConfig = new() { id = 1, jobAttrId = 1, weight = 1000, runSpeed = 4 };

    public TestRoom()
    {
        LoadTables();
        BattleHashDefine.ClearBattleHash();
        BTimerManager.Instance.ResetClockTime();
        BattleMain.Instance.Battle = null;
        Scene = CreateScene(1);
    }

    /// <summary>Creates another room in the same battle.</summary>
    public TestRoom(TestRoom first) => Scene = CreateScene(first.Scene.ID + 1);

    public BattleScene Scene { get; }

    public BattleHero CreateHero(int seat = 0, bool isMain = true)
    {
        var player = new PlayerData { Uid = 100 + (ulong)seat, Seat = seat, RoleName = "Hero" + seat, RoleLevel = 1, jobConfig = HeroClassConfig };
        var hero = Scene.CreateHero(player, isMain);
        Scene.GetUnitBirthTransformInfo(seat, out var position, out var rotation);
        Scene.SetHeroBirthPosition(hero, position, rotation, true);
        return hero;
    }

    public BattleMonster CreateMonster(float x, float z) =>
        Scene.CreateMonster(new LevelMonsterData(WalkingMonsterConfig), null, new FVector3(x, 0, z), new FVector3(0f, 90, 0), false);

    /// <summary>Makes this the current room of a running battle, for code that accesses the room through BattleMain.</summary>
    public void SetAsCurrentScene()
    {
        var level = new BattleLevel();
        level.EnterRoom(Scene);
        BattleMain.Instance.Battle = new BaseBattle { m_BattleLevel = level };
        BattleMain.Instance.Battle.SetBattleFlow(BATTLE_FLOW_TYPE.Battle);
    }

    public void RunSteps(int count)
    {
        for (int i = 0; i < count; i++)
            Scene.UpdateLogic(Step);
    }

    private static BattleScene CreateScene(int id)
    {
        var room = new LevelRoomData(id, Vec3.Zero, LevelSceneDatabase.Read("yard", CreateSceneJson()));
        var scene = new BattleScene(new SceneEntity(room, new SceneObject("Yard")));
        scene.InitNode(new SceneObject("SceneRoot"));
        return scene;
    }

    private static void LoadTables()
    {
        var tables = new MemorySource();
        tables["Config/Json/BattleGlobalConfig.json"] = """
            { "runSpeedFactor": 1000, "walkSpeedFactor": 500, "zSpeedFactor": 800, "nowelX": 100, "gravityFactor": -20000,
              "floatUpGravityRate": 1000, "groundingfloatUpGravityRates": [1500],
              "groundingfloatUpGravityRatePerPulses": [200], "groundingfloatUpGravityPerPulses": [96],
              "IsSkillPropertyCache": true,
              "walkAniName": "walk", "airUpAniName": "up", "airTopAniName": "top", "airDownAniName": "down", "airLowAniName": "land" }
            """;
        tables["Animation/test.clips.json"] = """
            { "idle": { "length": 1, "loop": true }, "run": { "length": 0.5, "loop": true }, "walk": { "length": 1, "loop": true },
              "up": { "length": 0.2 }, "top": { "length": 0.2 }, "down": { "length": 0.2 }, "land": { "length": 0.1 } }
            """;
        tables["Config/Json/UnitAttrsConfig.json"] = """[{ "id": 1, "maxHp": 1000, "moveSpeedRate": 1 }]""";
        Assets.AddSource(tables, first: true);
        DataManager.IsUseDbLoad = false;
        DataManager.Instance.InitConfig();
    }

    private static string CreateSceneJson()
    {
        var blocks = new StringBuilder();
        for (int x = 0; x < 40; x++)
        {
            blocks.Append(x == 0 ? "[" : ",[");
            for (int z = 0; z < 20; z++)
            {
                bool wall = x is 0 or 39 || z is 0 or 19 || x is >= 18 and < 22 && z is >= 8 and < 12;
                blocks.Append(z == 0 ? "" : ",").Append(wall ? 1 : 0);
            }
            blocks.Append(']');
        }
        return $$"""{ "XSize": [0, 20], "YSize": [10, 0], "blocks": [{{blocks}}], "BirthPosition": [{ "Position": [2, 0, 5] }, { "Position": [3, 0, 5] }] }""";
    }
}
