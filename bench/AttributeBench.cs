using BenchmarkDotNet.Attributes;
using Frameward.Engine;
using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Numbers;
using Newtonsoft.Json;

/// <summary>What reading and changing a unit's attributes costs, and a hit, which reads some thirty of them.</summary>
[ShortRunJob, MemoryDiagnoser(false)]
public class AttributeBench
{
    const int High = (int)BATTLE_ATTR_TYPE.HighAttr, Extra = (int)BATTLE_ATTR_TYPE.Extra;

    static readonly FFactor Some = new(120, 10);

    readonly BattleEffectAttrConfig effect = new() { Attrs = [new BattleEffectAttrConfig.Attr { value = 1000 }] };
    BattleAttribute attacker = null!, target = null!;

    [GlobalSetup]
    public void Setup()
    {
        var listings = Enumerable.Range(0, AttributeSlots.Count).Select(AttributeSlots.Key)
            .Select(key => new AttributeListingConfig { id = key.mainType, subId = key.subType });
        Assets.AddSource(new MemorySource
        {
            ["Config/Json/AttributeListingsConfig.json"] = JsonConvert.SerializeObject(listings),
            ["Config/Json/BattleGlobalConfig.json"] = """{ "IsSkillPropertyCache": true }""",
        });
        DataManager.IsUseDbLoad = false;
        DataManager.Instance.InitConfig();
        var record = new UnitAttrConfig { maxHp = 10000, phyAtk = 500, phyDef = 300, dexRate = 1, critDamageRate = 1.5f };
        attacker = new BattleAttribute(new BattleMonster(), record, 0);
        target = new BattleAttribute(new BattleMonster(), record, 0);
        attacker.OverlayFix(High, (int)BATTLE_HIGH_ATTR.PhyAtk, Some);
        attacker.OverlayRate(High, (int)BATTLE_HIGH_ATTR.PhyAtk, 0.2f);
    }

    [Benchmark]
    public FFactor Read() => attacker.GetValue(High, (int)BATTLE_HIGH_ATTR.PhyAtk);

    [Benchmark]
    public FFactor ComposeAnew()
    {
        attacker.RemoveCacheResult(AttributeSlots.Of(BATTLE_HIGH_ATTR.PhyAtk));
        return attacker.GetValue(High, (int)BATTLE_HIGH_ATTR.PhyAtk);
    }

    [Benchmark]
    public void AddAndTakeBack()
    {
        attacker.OverlayFix(Extra, (int)BATTLE_EXTRA_ATTR.Stiffness, Some);
        attacker.DischargeFix(Extra, (int)BATTLE_EXTRA_ATTR.Stiffness, Some);
    }

    [Benchmark]
    public long Hit()
    {
        var element = DAMAGE_ELEMENT_TYPE.None;
        return attacker.GetDexDamage(target, DAMAGE_TYPE.Physics, ref element, effect, true, 0, 0);
    }

    [Benchmark]
    public int Checksum() => attacker.GetSyncData().attrs.Count;
}
