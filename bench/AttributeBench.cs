using BenchmarkDotNet.Attributes;

/// <summary>What reading and changing a unit's attributes costs, and a hit, which reads some thirty of them.</summary>
[ShortRunJob, MemoryDiagnoser(false)]
public class AttributeBench
{
    private const int High = (int)BATTLE_ATTR_TYPE.HighAttr, Extra = (int)BATTLE_ATTR_TYPE.Extra;

    private static readonly FFactor Some = new(120, 10);

    private readonly BattleEffectAttrConfig _effect = new() { Attrs = [new BattleEffectAttrConfig.Attr { value = 1000 }] };
    private BattleAttribute _attacker = null!, _target = null!;

    [GlobalSetup]
    public void Setup()
    {
        var listings = Enumerable.Range(0, AttributeSlots.Count).Select(AttributeSlots.GetKey)
            .Select(key => new AttributeListingConfig { id = key.mainType, subId = key.subType });
        Assets.AddSource(new MemorySource
        {
            ["Config/Json/AttributeListingsConfig.json"] = JsonConvert.SerializeObject(listings),
            ["Config/Json/BattleGlobalConfig.json"] = """{ "IsSkillPropertyCache": true }""",
        });
        DataManager.IsUseDbLoad = false;
        DataManager.Instance.InitConfig();
        var record = new UnitAttrConfig { maxHp = 10000, phyAtk = 500, phyDef = 300, dexRate = 1, critDamageRate = 1.5f };
        _attacker = new BattleAttribute(new BattleMonster(), record, 0);
        _target = new BattleAttribute(new BattleMonster(), record, 0);
        _attacker.OverlayFix(High, (int)BATTLE_HIGH_ATTR.PhyAtk, Some);
        _attacker.OverlayRate(High, (int)BATTLE_HIGH_ATTR.PhyAtk, 0.2f);
    }

    [Benchmark]
    public FFactor Read() => _attacker.GetValue(High, (int)BATTLE_HIGH_ATTR.PhyAtk);

    [Benchmark]
    public FFactor ComposeAnew()
    {
        _attacker.RemoveCacheResult(AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.PhyAtk));
        return _attacker.GetValue(High, (int)BATTLE_HIGH_ATTR.PhyAtk);
    }

    [Benchmark]
    public void AddAndTakeBack()
    {
        _attacker.OverlayFix(Extra, (int)BATTLE_EXTRA_ATTR.Stiffness, Some);
        _attacker.DischargeFix(Extra, (int)BATTLE_EXTRA_ATTR.Stiffness, Some);
    }

    [Benchmark]
    public long Hit()
    {
        var element = DAMAGE_ELEMENT_TYPE.None;
        return _attacker.GetDexDamage(_target, DAMAGE_TYPE.Physics, ref element, _effect, true, 0, 0);
    }

    [Benchmark]
    public int Checksum() => _attacker.GetSyncData().attrs.Length;
}
