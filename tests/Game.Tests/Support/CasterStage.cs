namespace Frameward.Game.Tests.Support;

/// <summary>An arena with a friend of the hero at x = 10 that looks along +x, and whose one skill is made of the given elements.</summary>
public sealed class CasterStage
{
    public const int CasterId = 9001, DummyId = 9002, Skill = 90100, Blow = 90101, OtherBlow = 90102;

    /// <summary>What the rows of a test's monsters share: they have much HP, never miss and never dodge.</summary>
    public const string Body = """
        "lv": 1, "attrId": 9001, "canBeAttack": true, "weight": 1000, "scale": 1, "walkSpeed": 2, "resId": "Barkling", "aniClipPath": "humanoid",
        "idleAniNames": ["idle"], "runAniNames": ["run"], "deadPlayTime": 100
        """;

    private const string Counter = """ "counterBoxOffsets": [0, 5000, 0], "counterBoxSizes": [10000, 10000, 10000] """;

    private readonly Dictionary<BattleMonster, int> _blows = [];

    public CasterStage(string elements = "", params (string Table, string Rows)[] rows) : this(new Arena(new ArenaSetup { Files = Files(elements, rows) }))
    {
    }

    public CasterStage(Arena arena)
    {
        Arena = arena;
        Caster = arena.Monster(CasterId, 10);
        Caster.ChangeFaceDirection();
    }

    public Arena Arena { get; }
    public BattleMonster Caster { get; }
    public BattleScene Scene => Arena.Scene;

    /// <summary>The sample's tables with the stage's rows and the test's own, and the skill's file of 30 frames.</summary>
    public static MemorySource Files(string elements, params (string Table, string Rows)[] rows)
    {
        (string Table, string Rows)[] own =
        [
            ("Monsters", $$"""{ "id": {{CasterId}}, "type": 1, "camp": 0, "attackSkillID": {{Skill}}, {{Body}} }"""),
            ("Monsters", $$"""{ "id": {{DummyId}}, "type": 1, "camp": 1, {{Counter}}, {{Body}} }"""),
            ("UnitAttrs", """{ "id": 9001, "maxHp": 100000, "phyAtk": 100, "dexRate": 1, "moveSpeedRate": 1, "attackSpeedRate": 1, "castingSpeedRate": 1 }"""),
            ("Skills", $$"""
                { "id": {{Skill}}, "initialId": {{Skill}}, "skillActon": "Staged", "skillType": 1, "preConditions": [1, 2, 3],
                  "summonMaxCount": 4, "summonPerCount": 2 }
                """),
            ("BattleEffects", $$"""{ "id": {{Blow}}, "effectTargetType": 1, "hasDamage": true, "damageEffect": { "atkType": 1 }, "attrId": {{Blow}} }"""),
            ("BattleEffects", $$"""{ "id": {{OtherBlow}}, "effectTargetType": 1, "hasDamage": true, "damageEffect": { "atkType": 1 }, "attrId": {{Blow}} }"""),
            ("BattleEffectAttrs", $$"""{ "id": {{Blow}}, "acs": ["0:1000"] }"""),
        ];
        var files = new MemorySource
        {
            ["Config/SkillAction/Staged.json"] = $$"""{ "name": "Staged", "logicTotalFrame": 30, "totalFrame": 30, "elementList": [{{elements}}] }""",
        };
        foreach (var table in own.Concat(rows).GroupBy(row => $"Config/Json/{row.Table}Config.json", row => row.Rows))
        {
            string sample = File.ReadAllText(Path.Combine(ContentPackage.FindSources()!, table.Key));
            files[table.Key] = $"[{string.Join(',', table)},{sample[(sample.IndexOf('[') + 1)..]}";
        }
        return files;
    }

    /// <summary>An enemy that looks along -x and does nothing.</summary>
    public BattleMonster Dummy(float x, float z = 0)
    {
        var dummy = Arena.Monster(DummyId, x, z);
        _blows[dummy] = 0;
        dummy.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnHurted, (_, _) => _blows[dummy]++);
        return dummy;
    }

    /// <summary>How often a dummy was hurt.</summary>
    public int Blows(BattleMonster dummy) => _blows[dummy];

    public void Cast(int steps = 0)
    {
        Caster.FreeSkillBySkillId(Skill, 0, null);
        Arena.Steps(steps);
    }

    public List<T> All<T>() where T : BattleEntity => [.. Scene.GetGlobalEntityList().OfType<T>()];

    /// <summary>The arguments of every such event of a unit from now on.</summary>
    public static List<EventArg[]> Hear(BattleUnit unit, BATTLE_UNIT_EVENT type)
    {
        var heard = new List<EventArg[]>();
        unit.EventDispatcher.AddListener(type, (_, args) => heard.Add(args.ToArray()));
        return heard;
    }
}
