using Netprotocol;

namespace Frameward.Trials.Tests.Themes;

/// <summary>What heroes bring along: equipment, its attributes and its random effects.</summary>
public sealed class Gear : ITheme
{
    private const int Packs = 8, Effects = 6, Pieces = 6;

    public void Write(TrialContent content, RandomSource dice)
    {
        for (int id = 1; id <= Packs; id++)
            content.Add(new EquipAttrConfig { id = id, attrPropertys = dice.Some(1, 3, () => Entry(dice)) });
        for (int id = 1; id <= Effects; id++)
        {
            content.Add(new EquipRandConfig
            {
                id = id,
                type = (int)dice.OneOf(EquipRandType.Pandora, EquipRandType.AddSkillLevel, EquipRandType.ChangeSkill, EquipRandType.Attr,
                    EquipRandType.Attr, EquipRandType.HolyAttr),
                pandoraId = Scripts.Any(dice),
                addLevels = [new() { baseSkillId = Skills.Family(dice.Below(4)), addLevel = 1 }],
                changeSkills = [new() { skill1 = Skills.Family(dice.Below(3)), skill2 = Skills.Family(dice.Between(3, 5)) }],
                attrIds = dice.Some(1, 2, () => content.AnyId<EquipAttrConfig>(dice)),
                holyAttrs = [new() { num = dice.Between(1, 3), attr = content.AnyId<EquipAttrConfig>(dice) }],
            });
        }
        for (int id = 1; id <= Pieces; id++)
        {
            bool isWeapon = id == 1;
            content.Add(new EquipConfig
            {
                id = id,
                equipType = (int)(isWeapon ? EquipType.Weapon : (EquipType)(id - 2)),
                equippositionType = (int)(isWeapon ? EquipPositionType.Weapon : EquipPositionType.Armor),
                equipLv = 1,
                quality = 3,
                weaponType = isWeapon ? 1 : 0,
                equipHoly = dice.Percent(50),
                equipElements = isWeapon ? dice.Some(0, 2, () => dice.Between(1, 4)) : null,
                equipMainAttr = content.AnyId<EquipAttrConfig>(dice),
                equipRands = dice.Some(0, 2, () => content.AnyId<EquipRandConfig>(dice)),
                modelResId = isWeapon ? "Sword" : null,
            });
        }
        foreach (var hero in content.Heroes)
            for (int id = 1; id <= Pieces; id++)
                if (id == 1 || dice.Percent(60))
                    hero.Equips.Add(new EquipInfo { BaseInfo = new EquipBaseInfo { Uid = (ulong)id, ConfigId = id, Quality = 3 } });
    }

    private static AttrEntry Entry(RandomSource dice)
    {
        bool isShare = dice.Percent(40);
        return new AttrEntry
        {
            mainType = (int)BATTLE_ATTR_TYPE.HighAttr,
            subType = dice.Below((int)BATTLE_HIGH_ATTR.DexRate),
            numType = (int)(isShare ? ATTR_OVERLAY_TYPE.RateAdd : ATTR_OVERLAY_TYPE.FixNumAdd),
            value = isShare ? dice.Fraction(0, 0.3f) : dice.Between(5, 90),
        };
    }
}
