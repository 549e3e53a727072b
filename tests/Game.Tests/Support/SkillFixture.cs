namespace Frameward.Game.Tests.Support;

/// <summary>
/// A test battle with an allied monster that has one skill with the given timeline elements. The monster stands at x = 10 and faces right (+x).
/// </summary>
public sealed class SkillFixture
{
    public const int CasterId = 9001, DummyId = 9002, SkillId = 90100, HitEffectId = 90101, OtherHitEffectId = 90102;

    /// <summary>Common config fields for test monsters, which have a lot of HP, never miss and never dodge.</summary>
    public const string MonsterFields = """
        "lv": 1, "attrId": 9001, "canBeAttack": true, "weight": 1000, "scale": 1, "walkSpeed": 2, "resId": "Barkling", "aniClipPath": "humanoid",
        "idleAniNames": ["idle"], "runAniNames": ["run"], "deadPlayTime": 100
        """;

    private const string CounterBoxFields = """ "counterBoxOffsets": [0, 5000, 0], "counterBoxSizes": [10000, 10000, 10000] """;

    private readonly Dictionary<BattleMonster, int> _hitCounts = [];

    public SkillFixture(string elements = "", params (string Table, string Rows)[] rows)
        : this(new Arena(new ArenaSetup { Files = CreateFiles(elements, rows) }))
    {
    }

    public SkillFixture(Arena arena)
    {
        Arena = arena;
        Caster = arena.CreateMonster(CasterId, 10);
        Caster.ChangeFaceDirection();
    }

    public Arena Arena { get; }
    public BattleMonster Caster { get; }
    public BattleScene Scene => Arena.Scene;

    /// <summary>Creates a 30-frame skill with the given timeline elements, and adds the given rows to the config tables of the sample game.</summary>
    public static MemorySource CreateFiles(string elements, params (string Table, string Rows)[] rows)
    {
        (string Table, string Rows)[] own =
        [
            ("Monsters", $$"""{ "id": {{CasterId}}, "type": 1, "camp": 0, "attackSkillID": {{SkillId}}, {{MonsterFields}} }"""),
            ("Monsters", $$"""{ "id": {{DummyId}}, "type": 1, "camp": 1, {{CounterBoxFields}}, {{MonsterFields}} }"""),
            ("UnitAttrs", """{ "id": 9001, "maxHp": 100000, "phyAtk": 100, "dexRate": 1, "moveSpeedRate": 1, "attackSpeedRate": 1, "castingSpeedRate": 1 }"""),
            ("Skills", $$"""
                { "id": {{SkillId}}, "initialId": {{SkillId}}, "skillActon": "Staged", "skillType": 1, "preConditions": [1, 2, 3],
                  "summonMaxCount": 4, "summonPerCount": 2 }
                """),
            ("BattleEffects", $$"""{ "id": {{HitEffectId}}, "effectTargetType": 1, "hasDamage": true, "damageEffect": { "atkType": 1 }, "attrId": {{HitEffectId}} }"""),
            ("BattleEffects", $$"""{ "id": {{OtherHitEffectId}}, "effectTargetType": 1, "hasDamage": true, "damageEffect": { "atkType": 1 }, "attrId": {{HitEffectId}} }"""),
            ("BattleEffectAttrs", $$"""{ "id": {{HitEffectId}}, "acs": ["0:1000"] }"""),
        ];
        var files = new MemorySource
        {
            ["Config/SkillAction/Staged.json"] = $$"""{ "name": "Staged", "logicTotalFrame": 30, "totalFrame": 30, "elementList": [{{elements}}] }""",
        };
        foreach (var table in own.Concat(rows).GroupBy(row => $"Config/Json/{row.Table}Config.json", row => row.Rows))
        {
            string sample = File.ReadAllText(Path.Combine(ContentPackage.FindContentSourceFolder()!, table.Key));
            files[table.Key] = $"[{string.Join(',', table)},{sample[(sample.IndexOf('[') + 1)..]}";
        }
        return files;
    }

    /// <summary>Creates an enemy that faces left (-x) and does nothing.</summary>
    public BattleMonster CreateDummy(float x, float z = 0)
    {
        var dummy = Arena.CreateMonster(DummyId, x, z);
        _hitCounts[dummy] = 0;
        dummy.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnHurted, (_, _) => _hitCounts[dummy]++);
        return dummy;
    }

    /// <summary>Returns how many times the dummy was hit.</summary>
    public int GetHitCount(BattleMonster dummy) => _hitCounts[dummy];

    public void CastSkill(int steps = 0)
    {
        Caster.FreeSkillBySkillId(SkillId, 0, null);
        Arena.RunSteps(steps);
    }

    public List<T> GetEntities<T>() where T : BattleEntity => [.. Scene.GetGlobalEntityList().OfType<T>()];

    /// <summary>Records the arguments of all future events of the given type.</summary>
    public static List<EventArg[]> RecordEvents(BattleUnit unit, BATTLE_UNIT_EVENT type)
    {
        var recorded = new List<EventArg[]>();
        unit.EventDispatcher.AddListener(type, (_, args) => recorded.Add(args.ToArray()));
        return recorded;
    }
}
