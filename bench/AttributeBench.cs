/*
 * Times attribute reads, modifier changes and a damage calculation on two BattleAttribute objects.
 * Setup registers two config tables as JSON held in memory, loads them, and only then creates the
 * attacker and the target from one shared record. All benchmarks work on these two objects, so a
 * change made by one invocation must not pile up for the next.
 */
using BenchmarkDotNet.Attributes;

/// <summary>Measures reading and changing a unit's attributes, and calculating the damage of a hit, which reads about 30 of them.</summary>
[ShortRunJob, MemoryDiagnoser(false)]
public class AttributeBench
{
    private const int HighType = (int)BATTLE_ATTR_TYPE.HighAttr, ExtraType = (int)BATTLE_ATTR_TYPE.Extra;

    private static readonly FFactor Amount = new(120, 10);

    private readonly BattleEffectAttrConfig _effect = new() { Attrs = [new BattleEffectAttrConfig.Attr { value = 1000 }] };
    private BattleAttribute _attacker = null!, _target = null!;

    [GlobalSetup]
    public void Setup()
    {
        // Derives one listing row from the key of every slot, so the table follows AttributeSlots
        // when slots are added or removed.
        var listings = Enumerable.Range(0, AttributeSlots.Count).Select(AttributeSlots.GetKey)
            .Select(key => new AttributeListingConfig { id = key.mainType, subId = key.subType });
        Assets.AddSource(new MemorySource
        {
            ["Config/Json/AttributeListingsConfig.json"] = JsonConvert.SerializeObject(listings),
            ["Config/Json/BattleGlobalConfig.json"] = """{ "IsSkillPropertyCache": true }""",
        });
        // Has to be set before InitConfig, so that the tables come from the JSON above and not
        // from a database.
        DataManager.IsUseDbLoad = false;
        DataManager.Instance.InitConfig();
        var record = new UnitAttrConfig { maxHp = 10000, phyAtk = 500, phyDef = 300, dexRate = 1, critDamageRate = 1.5f };
        _attacker = new BattleAttribute(new BattleMonster(), record, 0);
        _target = new BattleAttribute(new BattleMonster(), record, 0);
        _attacker.OverlayFix(HighType, (int)BATTLE_HIGH_ATTR.PhyAtk, Amount);
        _attacker.OverlayRate(HighType, (int)BATTLE_HIGH_ATTR.PhyAtk, 0.2f);
    }

    [Benchmark]
    public FFactor ReadCachedValue() => _attacker.GetValue(HighType, (int)BATTLE_HIGH_ATTR.PhyAtk);

    /// <summary>
    /// Drops the cached result before each read. Without that, only the first call would calculate
    /// and the rest would repeat ReadCachedValue.
    /// </summary>
    [Benchmark]
    public FFactor RecalculateValue()
    {
        _attacker.RemoveCacheResult(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.PhyAtk));
        return _attacker.GetValue(HighType, (int)BATTLE_HIGH_ATTR.PhyAtk);
    }

    /// <summary>
    /// Discharges exactly what it overlaid, so modifiers don't accumulate over the invocations and
    /// slow down later ones.
    /// </summary>
    [Benchmark]
    public void AddAndRemoveModifier()
    {
        _attacker.OverlayFix(ExtraType, (int)BATTLE_EXTRA_ATTR.Stiffness, Amount);
        _attacker.DischargeFix(ExtraType, (int)BATTLE_EXTRA_ATTR.Stiffness, Amount);
    }

    [Benchmark]
    public long CalculateDamage()
    {
        // Passed by reference, so it starts from None in each call instead of carrying over a
        // value from the last one.
        var element = DAMAGE_ELEMENT_TYPE.None;
        return _attacker.GetDexDamage(_target, DAMAGE_TYPE.Physics, ref element, _effect, true, 0, 0);
    }

    [Benchmark]
    public int GetSyncData() => _attacker.GetSyncData().attrs.Length;
}
