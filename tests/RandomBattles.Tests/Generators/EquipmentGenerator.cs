/*
 * Builds equipment rows in three layers and then dresses the heroes. Bonus effects refer to
 * attribute sets, and equipment refers to both, so the loops in AddContent must keep their order.
 * Ids start at 1 in each table, and the last loop relies on this to link heroes to equipment by
 * number.
 */
using Netprotocol;

namespace Frameward.RandomBattles.Tests.Generators;

/// <summary>Adds equipment for the heroes, with attributes and bonus effects.</summary>
public sealed class EquipmentGenerator : IRandomBattlePartGenerator
{
    public string RandomStreamName => "Gear";

    private const int AttributeSetCount = 8, BonusEffectCount = 6, EquipCount = 6;

    public void AddContent(RandomBattleContent content, RandomSource random)
    {
        for (int id = 1; id <= AttributeSetCount; id++)
            content.Add(new EquipAttrConfig { id = id, attrPropertys = random.CreateArray(1, 3, () => CreateAttrEntry(random)) });
        for (int id = 1; id <= BonusEffectCount; id++)
        {
            // Each row gets data for several effect types, whatever type is drawn, so the type can
            // vary freely. Attr is listed twice to make it more likely. The two skills of a change
            // come from separate index ranges, below 3 and from 3 up, so a skill is not replaced
            // by itself.
            content.Add(new EquipRandConfig
            {
                id = id,
                type = (int)random.Choose(EquipRandType.Pandora, EquipRandType.AddSkillLevel, EquipRandType.ChangeSkill, EquipRandType.Attr,
                    EquipRandType.Attr, EquipRandType.HolyAttr),
                pandoraId = ScriptGenerator.ChooseId(random),
                addLevels = [new() { baseSkillId = SkillGenerator.GetBaseSkillId(random.NextBelow(4)), addLevel = 1 }],
                changeSkills = [new() { skill1 = SkillGenerator.GetBaseSkillId(random.NextBelow(3)),
                    skill2 = SkillGenerator.GetBaseSkillId(random.NextInRange(3, 5)) }],
                attrIds = random.CreateArray(1, 2, () => content.ChooseId<EquipAttrConfig>(random)),
                holyAttrs = [new() { num = random.NextInRange(1, 3), attr = content.ChooseId<EquipAttrConfig>(random) }],
            });
        }
        for (int id = 1; id <= EquipCount; id++)
        {
            // Id 1 is the weapon. Ids 2 to 6 become armor with the EquipType values 0 to 4,
            // because 2 is subtracted from the id.
            bool isWeapon = id == 1;
            content.Add(new EquipConfig
            {
                id = id,
                equipType = (int)(isWeapon ? EquipType.Weapon : (EquipType)(id - 2)),
                equippositionType = (int)(isWeapon ? EquipPositionType.Weapon : EquipPositionType.Armor),
                equipLv = 1,
                quality = 3,
                weaponType = isWeapon ? 1 : 0,
                equipHoly = random.RollPercentChance(50),
                equipElements = isWeapon ? random.CreateArray(0, 2, () => random.NextInRange(1, 4)) : null,
                equipMainAttr = content.ChooseId<EquipAttrConfig>(random),
                equipRands = random.CreateArray(0, 2, () => content.ChooseId<EquipRandConfig>(random)),
                modelResId = isWeapon ? "Sword" : null,
            });
        }
        // Each hero gets the weapon without a roll and each armor piece with a 60% chance, so
        // about three of the five on average. The Uid equals the config id, so it is distinct
        // within one hero but repeats between heroes.
        foreach (var hero in content.Heroes)
            for (int id = 1; id <= EquipCount; id++)
                if (id == 1 || random.RollPercentChance(60))
                    hero.Equips.Add(new EquipInfo { BaseInfo = new EquipBaseInfo { Uid = (ulong)id, ConfigId = id, Quality = 3 } });
    }

    private static AttrEntry CreateAttrEntry(RandomSource random)
    {
        // The kind of number decides the scale: a ratio adds at most 0.3, while a flat bonus is a
        // whole number from 5 up to 90.
        bool isRatio = random.RollPercentChance(40);
        return new AttrEntry
        {
            mainType = (int)BATTLE_ATTR_TYPE.HighAttr,
            subType = random.NextBelow((int)BATTLE_HIGH_ATTR.DexRate),
            numType = (int)(isRatio ? ATTR_OVERLAY_TYPE.RateAdd : ATTR_OVERLAY_TYPE.FixNumAdd),
            value = isRatio ? random.NextFloat(0, 0.3f) : random.NextInRange(5, 90),
        };
    }
}
