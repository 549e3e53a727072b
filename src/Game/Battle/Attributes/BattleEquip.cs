using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Progression.Items;
using Netprotocol;

namespace Frameward.Game.Battle.Attributes;

/// <summary>An equipped item, with the bonuses from its equipment slot and from the wearer's proficiency.</summary>
public sealed class BattleEquip : AttributeBonusSource
{
    private readonly EquipData _data;
    private List<ItemSecretAttr> coreAttrList = [];
    private int[]? enchantElementArr;

    public BattleEquip(BattleActor unit, EquipData equip) : base(unit)
    {
        _data = equip;
        DisplayEquipConfig = equip.config;
        GrowthLv = equip.IsAttrInvoke && UnusualMinLv != 0 ? Math.Max(equip.GrowthLv - UnusualMinLv, 0) : equip.GrowthLv;
        if (!IsAttrInvoke)
            return;

        AddMainAttributes();
        AddUpgradeAttributes();
        AddGrowthAttributes();
        AddRolledAttributes();
        foreach (int id in equip.equipEngraveAttrList)
            AddEquipAttrWithId(id);
        if (unit is not BattleHero { PlayerData: { } player })
            return;
        AddProficiencyAttributes(player);
        if (player.GetSlotData(EquipConfig.equipType) is { } slot)
            AddSlotEnhancements(slot, player.ListArtifactMarks);
    }

    public EquipConfig EquipConfig => _data.config;

    /// <summary>
    /// The equipment whose model is displayed for this item. Can differ from EquipConfig, because skills can change the appearance of a weapon.
    /// </summary>
    public EquipConfig DisplayEquipConfig { get; private set; }

    public ulong Uid => _data.EquipUid;
    public bool IsWeapon => Kind == EquipType.Weapon;
    public int EquipLv => EquipConfig.equipLv;
    public int StrengLv => _data.StrengthLv;
    public int GrowthAttrType => _data.GrowthAttrType;
    public int UnusualMinLv => _data.UnusualMinusLv;

    /// <summary>The item's growth level in this battle. Some items randomly lose levels when the battle starts (see <see cref="UnusualMinLv"/>).</summary>
    public int GrowthLv { get; }

    /// <summary>Whether the item grants its attributes.</summary>
    public bool IsAttrInvoke => _data.IsAttrInvoke;

    private EquipType Kind => (EquipType)EquipConfig.equipType;

    public void SetDisplayConfig(EquipConfig equipConfig) => DisplayEquipConfig = equipConfig;

    /// <summary>
    /// Adds the attribute set with the given id, increased by <paramref name="extraAdd"/> percent. The <paramref name="type"/> selects the scaling factor for
    /// weekly league battles.
    /// </summary>
    public void AddEquipAttrWithId(int attrId, LeagueWeekAttrDisType type = LeagueWeekAttrDisType.None, int extraAdd = 0) =>
        AddAttributeEntries(EquipAttrsConfig.GetEntries(attrId), type, extraAdd);

    /// <summary>Returns the percentage bonus that the player's peak level grants to the given attributes of the given equipment type.</summary>
    public int GetPeakLevelAddAttrExtr(PeakLevelSpecialEquipAttrType type, int equipType) =>
        (Actor as BattleHero)?.PlayerData?.PeakLevelSpecialAttr.GetValueOrDefault((type, equipType)) ?? 0;

    /// <summary>
    /// Applies the attributes, and adds the bonus effects to the actor's RandEffectControl, which applies them later. After a revival or reset, the bonus
    /// effects are not added again, because the actor still has them.
    /// </summary>
    public void PutOn(bool isRebirth)
    {
        ApplyBonuses();
        if (IsAttrInvoke && !isRebirth)
            AddBonusEffects(Actor.RandEffectControl);
        if (IsWeapon)
        {
            Actor.SetWeaponElementType(EquipConfig.equipElements);
            if (enchantElementArr != null)
                Actor.AddWeaponElementType(enchantElementArr);
        }
        Actor.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaPutOnEquip, EquipConfig.id, IsWeapon);
    }

    /// <summary>
    /// Removes the equipment's attribute bonuses from the actor. The equipment's bonus effects, such as skill changes and battle scripts, stay active.
    /// </summary>
    public void PutOff()
    {
        RemoveBonuses();
        if (IsWeapon)
            Actor.SetWeaponElementType(null);
        Actor.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaPutOffEquip, EquipConfig.id, IsWeapon);
    }

    /// <summary>Adds the equipment's bonus effects. Despite the name RandEffectControl, they are not chosen at random.</summary>
    private void AddBonusEffects(RandEffectControl effects)
    {
        foreach (int id in _data.replaceEntry.Count > 0 ? [.. _data.replaceEntry] : EquipConfig.equipRands ?? [])
            if (id != 0)
                effects.AddRandEffectId(id, RandSource.EquipRands);
        foreach (int id in _data.equipEngravePandoraList)
            effects.AddRandEffectId(id, RandSource.EquipEngrave);
        foreach (int id in _data.temphere80s)
            effects.AddRandEffectId(id, RandSource.Temphere80s);
        foreach (var affix in coreAttrList)
            effects.AddVariableRandEffect(affix, RandSource.None);
    }

    private void AddAttributeEntries(AttrEntry[]? entries, LeagueWeekAttrDisType type, int extraAdd = 0)
    {
        var scaling = BattleManager.Instance.GetRankWeekAttrDis(type);
        foreach (var entry in entries ?? [])
        {
            if (entry.CreateField() is not { } field)
                continue;
            if (extraAdd != 0)
                field.value = field.value * (extraAdd + 100) / 100;
            if (scaling != FFactor.one)
                field.value *= scaling;
            AddPf(entry.numType, field);
        }
    }

    private void AddMainAttributes()
    {
        foreach (var entry in _data.attrAttribute)
            AddPf(entry.numType, PropertyField.GetPropertyField(entry.numType, entry.mainType, entry.subType, entry.value));
        if (_data.attrAttribute.Count == 0)
            AddEquipAttrWithId(EquipConfig.equipMainAttr);
        if (EquipConfig.equipAttackSpeedRate is { value: not 0 } speed)
            AddPf(speed.numType, speed.CreateField());
    }

    private void AddUpgradeAttributes()
    {
        if (DataManager.GetContainer<EquipUpgradesConfig>().GetData(StrengLv, EquipLv, _data.Quality) is { } row)
            AddEquipAttrWithId(row.GetAttrId(Kind), LeagueWeekAttrDisType.QiangHuaYiHua, GetPeakLevelBonusPercent(PeakLevelSpecialEquipAttrType.Upgrade));
    }

    private void AddGrowthAttributes()
    {
        if (DataManager.GetContainer<EquipGrowthsConfig>().GetData(GrowthLv, EquipLv, _data.Quality) is not { } row)
            return;
        int bonus = GetGrowthBonusPercent();
        AddEquipAttrWithId(row.GetAttrId(Kind), LeagueWeekAttrDisType.QiangHuaYiHua,
            bonus + (IsWeapon ? GetPeakLevelBonusPercent(PeakLevelSpecialEquipAttrType.GrowthFix) : 0));
        foreach (var random in row.randomAttrs ?? [])
            if (random.type == GrowthAttrType)
                AddEquipAttrWithId(random.attr, LeagueWeekAttrDisType.QiangHuaYiHua,
                    bonus + GetPeakLevelBonusPercent(PeakLevelSpecialEquipAttrType.GrowthRandom));
    }

    /// <summary>
    /// Returns the total growth bonus from the configured bonus effects, in percent. Includes effects that have since been replaced on this item.
    /// </summary>
    private int GetGrowthBonusPercent()
    {
        int bonus = 0;
        foreach (int id in EquipConfig.equipRands ?? [])
            if (DataManager.GetContainer<EquipRandsConfig>().GetData(id) is { type: (int)EquipRandType.EquipGrowthAttrEnhance, equipGrowthAdds: { } steps })
                bonus += steps.Where(step => step.lv <= GrowthLv).Sum(step => step.add);
        return bonus;
    }

    private int GetPeakLevelBonusPercent(PeakLevelSpecialEquipAttrType type) => GetPeakLevelAddAttrExtr(type, EquipConfig.equipType);

    /// <summary>Adds the item's random attributes, scaled by their rolled values. Only a perfect roll gets an extra bonus.</summary>
    private void AddRolledAttributes()
    {
        foreach (var (attrId, thousandths) in _data.ratePropertyList)
        {
            var roll = new FFactor(thousandths, 1000);
            var extra = DataManager.GetContainer<EquipWashingsConfig>().GetWashExtRate(EquipLv, EquipConfig.quality, roll);
            foreach (var entry in EquipAttrsConfig.GetEntries(attrId))
                AddPf(entry.numType, entry.CreateField(entry.GetFixedPointValue() * (roll + extra / 5)));
        }
    }

    private void AddProficiencyAttributes(PlayerData player)
    {
        if (player.jobConfig is not { } job || EquipConfig.equipNail != job.jobEquipType)
            return;
        int level = Math.Max(Math.Min(player.ArmorLevel, EquipConfig.equipProficient), 0);
        var row = DataManager.GetContainer<EquipProficientsConfig>().GetData(job.id, level, EQUIP_PROFICIENT_LEVEL.Armor);
        if (row?.attributeIncomes?.FirstOrDefault(income => income.type == EquipConfig.equipType) is { } matchingIncome)
            AddEquipAttrWithId(matchingIncome.attribute);
    }

    private void AddSlotEnhancements(EquipOnSlotData slot, List<ArtifactMarkLevelConfig> marks)
    {
        var items = DataManager.GetContainer<ItemsConfig>();
        if (items.GetData(slot.Enchanting) is { } enchantment)
        {
            AddEnchantmentOrJewelAttributes(enchantment, LeagueWeekAttrDisType.Fumo,
                slot.IsArtifactEffect(EquipConfig, marks, SlotEnhancementType.Enchantment));
            enchantElementArr = enchantment.enchantElements;
        }
        if (items.GetData(slot.JewelryId) is { } jewel)
            AddEnchantmentOrJewelAttributes(jewel, LeagueWeekAttrDisType.BaoZhu, slot.IsArtifactEffect(EquipConfig, marks, SlotEnhancementType.Jewel));
        if (DataManager.GetContainer<EquipRefinesConfig>().GetData(EquipConfig.equipType, Math.Min(EquipConfig.refine, slot.RefineLv)) is { } refining)
            foreach (int id in GetRefinementAttributeIds(refining))
                AddEquipAttrWithId(id);
        coreAttrList = slot.GetSlotVariableRand(EquipConfig, marks);
    }

    /// <summary>
    /// Adds the attributes of an enchantment or jewel. Also adds its oracle attributes if the equipment has the required quality or
    /// <paramref name="isOracleGranted"/> is true.
    /// </summary>
    private void AddEnchantmentOrJewelAttributes(ItemConfig item, LeagueWeekAttrDisType scaling, bool isOracleGranted)
    {
        AddAttributeEntries(item.inspireAttrs, scaling);
        if (isOracleGranted || EquipConfig.quality == item.oracleInspireAttrCondition)
            AddAttributeEntries(item.oracleInspireAttrs, LeagueWeekAttrDisType.Fumo);
    }

    private IEnumerable<int> GetRefinementAttributeIds(EquipRefineConfig row) => ((EquipPositionType)EquipConfig.equippositionType, Kind) switch
    {
        (EquipPositionType.Weapon, _) => (row.weapons ?? []).Where(entry => entry.type == EquipConfig.weaponType).Select(entry => entry.attribute),
        (EquipPositionType.Armor, _) => (row.armors ?? []).Where(entry => entry.type == EquipConfig.equipNail).Select(entry => entry.attribute),
        (EquipPositionType.Ornament, _) => [row.shipinRefineAttr],
        (EquipPositionType.Support, EquipType.Pyx) => [row.sqRefineAttr],
        (EquipPositionType.Support, EquipType.Stone) => [row.fsRefineAttr],
        (EquipPositionType.Support, EquipType.Secret) => [row.mdRefineAttr],
        _ => [],
    };
}
