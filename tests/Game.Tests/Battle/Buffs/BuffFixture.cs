/*
 * Turns a short JSON list of buffs into a running battle with two dummies, Caster and Owner. The
 * constructor completes the buff rows, derives the stacking table from their types, passes both to
 * an Arena as in-memory config files together with fixed marks, runes and a Lua probe script, and
 * then creates the dummies in its scene. Tests add buffs from Caster to Owner through AddBuff,
 * advance time with RunSteps and read the effect from LostHp, OwnerAttack or Buffs.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Frameward.Game.Tests.Battle.Buffs;

/// <summary>A battle with custom buffs. Buffs only interact if the test adds a <see cref="StackingRule"/> for their types.</summary>
public sealed class BuffFixture
{
    public const int MaxHp = 10000, SlashSkillId = 10100, PhyAtk = (int)BATTLE_HIGH_ATTR.PhyAtk;

    /// <param name="buffs">Buff configurations as JSON, with ids starting at 1. By default, a buff has a 100 percent chance to be applied and lasts one
    /// second.</param>
    public BuffFixture(string buffs = "", params StackingRule[] rules)
    {
        // The brackets make an array of the comma-separated objects, so an empty string gives a
        // battle without custom buffs.
        var rows = JArray.Parse($"[{buffs}]");
        for (int i = 0; i < rows.Count; i++)
        {
            // The id is overwritten by position, whereas the values below are only filled in where
            // the test left them out.
            rows[i]["id"] = i + 1;
            rows[i]["prob"] ??= 1000;
            rows[i]["duration"] ??= 1000;
            rows[i]["buffType"] ??= (int)BUFF_TYPE.CommonBuff;
        }
        // The table needs one entry for each ordered pair of types in use: two types give four
        // entries. A rule for a type that no buff has is never looked up.
        int[] types = [.. rows.Select(row => (int)row["buffType"]!).Distinct()];
        var statusTable = types.Select(held => new BuffStatusConfig
        {
            id = held,
            statuss = [.. types.Select(added => CreateStackingRuleEntry(rules, held, added))]
        });
        Arena = new Arena(new ArenaSetup
        {
            Files = new MemorySource
            {
                ["Config/Json/BuffsConfig.json"] = rows.ToString(),
                ["Config/Json/BuffStatussConfig.json"] = JsonConvert.SerializeObject(statusTable),
                ["Config/Json/SignsConfig.json"] = """
                    [{ "id": 7, "loopSign": "Mark", "loopSignBinding": "orign", "endSign": "Gone", "endSignBinding": "orign" }, { "id": 8, "pandoraId": 101 }]
                    """,
                ["Config/Json/BattlePandorasConfig.json"] = """[{ "id": 101, "scriptId": 1 }, { "id": 102, "scriptId": 1 }]""",
                ["Config/Json/BattlePandoraScriptsConfig.json"] = """[{ "id": 1, "scriptName": "Probe" }]""",
                ["Lua/pandora/Probe.lua"] = """
                    Probe = {}
                    function Probe:new() return setmetatable({}, { __index = self }) end
                    function Probe:OnInit(owner, uid, scriptId, configId, args) note("open", configId, unpack(args)) end
                    function Probe:OnDispose() note("close") end
                    """,
                ["Config/Json/RunesConfig.json"] = """[{ "index": 1, "type": 4, "expends": [{ "num": 2, "id": 101 }, { "num": 4, "id": 102 }] }]""",
            },
        });
        // Caster stands at x = 20 and Owner at x = 10, which tests with a radius rely on.
        Caster = CreateDummy(20);
        Owner = CreateDummy(10);
    }

    /// <summary>Defines how an existing buff and a new buff of the given types interact.</summary>
    public readonly record struct StackingRule(BUFF_TYPE ExistingType, BUFF_TYPE NewType, BUFF_ADDITION_STATUS Status, int SubValue = 0, int EnableValue = 0);

    /// <summary>
    /// Looked up at each access. Tests change its values after they have built the fixture.
    /// </summary>
    public static BattleGlobalConfig Global => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    public Arena Arena { get; }
    public BattleMonster Owner { get; }
    public BattleMonster Caster { get; }
    public BuffControl Buffs => Owner.BuffController;

    /// <summary>The HP that the owner has lost.</summary>
    public int LostHp => MaxHp - Owner.Attr.HP;

    /// <summary>
    /// Only the integer part of the attribute is returned; a dummy without buffs has 100.
    /// </summary>
    public int OwnerAttack => Owner.Attr.GetValue(BATTLE_ATTR_TYPE.HighAttr, PhyAtk).integer;

    /// <summary>Creates an idle monster with 10000 HP and 100 attack.</summary>
    public BattleMonster CreateDummy(float x, float z = 0)
    {
        // The row is cloned because birthAnim is cleared next, and the shared configuration of
        // monster 1001 must keep its value.
        var config = BattleHelper.DeepClone(DataManager.GetContainer<MonstersConfig>().GetData(1001)!);
        config.birthAnim = null;
        var monster = Arena.Scene.CreateMonster(new LevelMonsterData(config), null, new FVector3(x, 0, z), new FVector3(0f, 270, 0), false);
        // Replaces the attributes from the monster row, so expected damage can be worked out from
        // round numbers.
        monster.Attr.ResetAttr(new UnitAttrConfig { maxHp = MaxHp, phyAtk = 100, hpRateInt = 1, moveSpeedRate = 1, dexRate = 1 }, 1);
        return monster;
    }

    /// <summary>
    /// Returns the hash of the buff instance, not its configuration id. AddAndGetBuff uses it to
    /// find the instance.
    /// </summary>
    public int AddBuff(int id, params object?[] args) => BuffControl.TryAddBuff(id, 0, 0, Caster, Owner, false, args);

    public BaseBuff AddAndGetBuff(int id, params object?[] args) => Buffs.GetBuffWithHash(AddBuff(id, args))!;

    public void RunSteps(int count = 1) => Arena.RunSteps(count);

    /// <summary>
    /// The value is a signed change: -2000 takes HP away. Without an attacker, the change is
    /// attributed to Caster.
    /// </summary>
    public void ChangeHp(int hp, BattleUnit? attacker = null) => Owner.Attr.ChangeHp(hp, (attacker ?? Caster).EntityIndex, default, false, true, false);

    /// <summary>Records the names of the given events when the unit raises them.</summary>
    public static List<string> RecordEvents(BattleUnit unit, params BATTLE_UNIT_EVENT[] events)
    {
        // The list is returned while the listeners still hold it, so it keeps growing as events
        // arrive, in the order they are raised.
        var receivedEvents = new List<string>();
        foreach (var one in events)
            unit.EventDispatcher.AddListener(one, (type, _) => receivedEvents.Add($"{(BATTLE_UNIT_EVENT)type}"));
        return receivedEvents;
    }

    /// <summary>Returns the JSON property that makes a buff increase physical attack by the given value.</summary>
    public static string GetAttackBonusJson(int attack) => $"attrPropertys: [{{ mainType: 2, subType: {PhyAtk}, value: {attack} }}]";

    /// <summary>
    /// A rule works in one direction: (A, B) says nothing about adding A to a unit that holds B. If
    /// several rules name the same pair, the first one wins.
    /// </summary>
    private static BuffStatusConfig.Status CreateStackingRuleEntry(StackingRule[] rules, int held, int added)
    {
        // The explicit default gives pairs without a rule the status Normal, instead of leaving it
        // to the enum's zero value.
        var rule = rules.FirstOrDefault(rule => ((int)rule.ExistingType, (int)rule.NewType) == (held, added),
            new StackingRule { Status = BUFF_ADDITION_STATUS.Normal });
        return new BuffStatusConfig.Status { type = added, value = (int)rule.Status, subValue = rule.SubValue, enableValue = rule.EnableValue };
    }
}
