using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Progression.Items;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Pools;
using Netprotocol;

namespace Frameward.Game.Battle.Skills;

/// <summary>Selects which kinds of bonus effects to apply.</summary>
[Flags]
public enum BonusEffectKinds
{
    /// <summary>Effects that start battle scripts. The scripts must be restarted each time the actor is revived.</summary>
    Scripts = 1,

    /// <summary>Attribute and skill changes, which must be reapplied whenever the actor's attributes and skills are rebuilt.</summary>
    AttributesAndSkills = 2,

    All = Scripts | AttributesAndSkills,
}

/// <summary>Collects and applies the bonus effects (EquipRandConfig) and affixes (MysteryRandConfig) of an actor.</summary>
public sealed class RandEffectControl(BattleActor owner) : ActorControl(owner)
{
    private readonly OrderedMap<RandSource, List<EquipRandConfig>> randEffects = new();

    // The affixes, grouped by source and then by config row id. Affixes that share a config row are applied together.
    private readonly OrderedMap<RandSource, OrderedMap<int, List<Affix>>> variableRandEffects = new();
    private readonly List<int> randPandoraIds = [];

    private readonly record struct Affix(MysteryRandConfig Row, ItemSecretAttr Values, RandSource Source);

    /// <summary>Adds a bonus effect, unless it was already added or does not match the actor's job or weapon.</summary>
    public void AddRandEffectId(int id, RandSource source)
    {
        if (HasNonArtifactBonusEffect(id))
            return;
        if (DataManager.GetContainer<EquipRandsConfig>().GetData(id) is not { } row)
        {
            GameLog.LogErrorFormat("EquipRandConfig {0} not found!!", id);
            return;
        }
        if (IsCanUse(row.professionIds) && HasRequiredWeaponType(row.weaponTypes))
            GetOrAdd(randEffects, source).Add(row);
    }

    /// <summary>Adds the bonus effects that a skill gives to its owner.</summary>
    public void AddSkillBonusEffects(SkillConfig? skill, RandSource source)
    {
        foreach (int id in skill?.equipRandIds ?? [])
        {
            if (DataManager.GetContainer<EquipRandsConfig>().GetData(id) == null)
                GameLog.LogErrorFormat("EquipRandsConfig {0} not found!!!", id);
            else
                AddRandEffectId(id, source);
        }
    }

    /// <summary>Adds an affix, if it is enabled for the current level type.</summary>
    public void AddVariableRandEffect(ItemSecretAttr effectData, RandSource source)
    {
        if (DataManager.GetContainer<MysteryRandsConfig>().GetConfig(effectData.ConfigId) is { } row
            && BattleHelper.IsMysteryEnable(row.effectives, BattleMain.Instance.GetLevelType()))
            GetOrAdd(GetOrAdd(variableRandEffects, source), row.id).Add(new Affix(row, effectData, source));
    }

    public bool IsCanUse(int[]? professionIds) =>
        professionIds is not { Length: > 0 } || m_Actor.UnitData?.JobId is null or 0 || professionIds.Contains(m_Actor.UnitData.JobId);

    /// <summary>
    /// Returns whether the actor is a hero in a Cindral level, where heroes use the attributes of a soul partner. Most bonus effects that change skills or
    /// start scripts are disabled there.
    /// </summary>
    public bool IsSoulHero() => m_Actor.Type == ENTITY_TYPE.Hero && BattleManager.Instance.IsCindralLevel();

    public void ApplyRandEffects(BonusEffectKinds kinds = BonusEffectKinds.All)
    {
        bool appliesScripts = (kinds & BonusEffectKinds.Scripts) != 0, appliesChanges = (kinds & BonusEffectKinds.AttributesAndSkills) != 0;
        foreach (var (source, rows) in randEffects)
            for (int i = 0; i < rows.Count; i++)
                ApplyBonusEffect(rows[i], source, appliesScripts, appliesChanges);
        foreach (var affix in GetAffixes())
            if (!TryApplyAffix(affix, appliesScripts, appliesChanges))
                return;
    }

    public void CheckMysteryRandToPassiveSkill()
    {
        if (IsSoulHero())
            return;
        foreach (var (row, values, _) in GetAffixes())
        {
            if (row.type == (int)MysteryRandType.ChangePassiveSkill)
                m_Actor.GetPassiveSkillById(values.Value1, true)?.ChangePassiveSkill(values.Value2);
            else if (row.type == (int)MysteryRandType.AddPassiveSkillLevel)
                m_Actor.GetPassiveSkillById(values.Value1, true)?.AddPassiveSkill(values.Value2);
        }
    }

    /// <summary>Applies the attribute bonuses of a soul link. These bonuses are not scaled in weekly league battles.</summary>
    public void ApplyRandEffectsBySoulLink(List<EquipRandConfig>? configList)
    {
        foreach (var row in configList ?? [])
        {
            if (row.type == (int)EquipRandType.HolyAttr)
                AddHolyEquipmentAttributes(row);
            else if (row.type == (int)EquipRandType.Attr)
                foreach (int attrId in row.attrIds ?? [])
                    AddAttributes(attrId, null);
        }
    }

    /// <summary>Stops all battle scripts started by bonus effects.</summary>
    public void ClearRandEffectPandora()
    {
        for (int i = 0; i < randPandoraIds.Count; i++)
            m_Actor.PandoraController.ClosePandoraByUid(randPandoraIds[i]);
        randPandoraIds.Clear();
    }

    public override void Dispose()
    {
        ClearRandEffectPandora();
        randEffects.Clear();
        variableRandEffects.Clear();
        base.Dispose();
    }

    private static V GetOrAdd<K, V>(OrderedMap<K, V> map, K key) where K : notnull where V : new()
    {
        if (!map.TryGetValue(key, out var entry))
            map.Add(key, entry = new V());
        return entry;
    }

    // Returns whether the actor already has this bonus effect from a source other than an artifact. Artifact effects are ignored because they can stack.
    private bool HasNonArtifactBonusEffect(int id)
    {
        foreach (var (source, rows) in randEffects)
            if (source != RandSource.Artifact && rows.Exists(row => row.id == id))
                return true;
        return false;
    }

    private bool HasRequiredWeaponType(int[]? weaponTypes) =>
        weaponTypes is not { Length: > 0 } || m_Actor is BattleHero { Weapon.EquipConfig.weaponType: not 0 and var worn } && weaponTypes.Contains(worn);

    private IEnumerable<Affix> GetAffixes()
    {
        foreach (var (_, rows) in variableRandEffects)
            foreach (var (_, affixes) in rows)
                for (int i = 0; i < affixes.Count; i++)
                    yield return affixes[i];
    }

    private void ApplyBonusEffect(EquipRandConfig row, RandSource source, bool appliesScripts, bool appliesChanges)
    {
        switch ((EquipRandType)row.type)
        {
            case EquipRandType.Pandora when appliesScripts && !IsSoulHero():
                StartScript(EquipRandsConfig.GetPandoraId(row, BattleMain.Instance.GetLevelType()));
                break;
            case EquipRandType.AddSkillLevel when appliesChanges && !IsSoulHero():
                foreach (var gain in row.addLevels ?? [])
                    m_Actor.AddSkillLevel(gain.baseSkillId, gain.addLevel, out _);
                break;
            case EquipRandType.ChangeSkill when appliesChanges && !IsSoulHero():
                foreach (var change in row.changeSkills ?? [])
                    m_Actor.ChangeSkillActiveId(change.skill1, change.skill2, out _);
                break;
            case EquipRandType.Attr when appliesChanges:
                foreach (int attrId in row.attrIds ?? [])
                    AddAttributes(attrId, GetWeeklyLeagueScalingType(source));
                break;
            case EquipRandType.HolyAttr when appliesChanges:
                AddHolyEquipmentAttributes(row);
                break;
        }
    }

    /// <summary>Applies an affix. Returns false if the affix uses an unknown attribute. In that case, the caller skips the remaining affixes.</summary>
    private bool TryApplyAffix(Affix affix, bool appliesScripts, bool appliesChanges)
    {
        var (row, values, _) = affix;
        switch ((MysteryRandType)row.type)
        {
            case MysteryRandType.AddSkillLevel when appliesChanges && !IsSoulHero():
                m_Actor.AddSkillLevel(values.Value1, values.Value2, out _);
                break;
            case MysteryRandType.Pandora when appliesScripts && !IsSoulHero():
                StartScript(MysteryRandsConfig.GetPandoraId(row, BattleMain.Instance.GetLevelType()), values.Value1, values.Value2);
                break;
            case MysteryRandType.UnitPandora when appliesScripts:
                int script = MysteryRandsConfig.GetPandoraId(row, BattleMain.Instance.GetLevelType(), m_Actor.Type, (m_Actor as BattleMonster)?.monsterType);
                StartScript(script, values.Value1, values.Value2);
                break;
            case MysteryRandType.AttrPercent:
                return TryApplyAffixAttributes(affix, 100, appliesChanges);
            case MysteryRandType.AttrPermille:
                return TryApplyAffixAttributes(affix, 1000, appliesChanges);
        }
        return true;
    }

    private void StartScript(int id, params ReadOnlySpan<EventArg> args)
    {
        if (id != 0 && m_Actor.PandoraController.OpenPandora(m_Actor, id, args) is not 0 and var opened && !randPandoraIds.Contains(opened))
            randPandoraIds.Add(opened);
    }

    private void AddHolyEquipmentAttributes(EquipRandConfig row)
    {
        int attrId = 0;
        foreach (var step in row.holyAttrs ?? [])
            if (step.num <= m_Actor.HolyEquipCount)
                attrId = step.attr;
        if (attrId != 0)
            AddAttributes(attrId, null);
    }

    private void AddAttributes(int attrId, LeagueWeekAttrDisType? scalingType)
    {
        foreach (var entry in EquipAttrsConfig.GetEntries(attrId))
        {
            if (PropertyField.GetPropertyField(entry.numType, entry.mainType, entry.subType, entry.value) is not { } field)
                continue;
            if (scalingType is { } kind)
                field.SetValue(ApplyWeeklyLeagueScaling(field.value, kind, entry));
            m_Actor.UnitData.Attr?.Overlay((ATTR_OVERLAY_TYPE)entry.numType, field);
            ObjectPool<PropertyField>.Free(field);
        }
    }

    /// <summary>Applies the attribute changes of an affix. If <paramref name="appliesChanges"/> is false, only checks whether the attributes exist.</summary>
    /// <remarks>Value1 is the id of an attribute list, and Value2 is the amount to add.</remarks>
    /// <param name="rateDivisor">100 if Value2 is in percent, 1000 if it is in thousandths.</param>
    private bool TryApplyAffixAttributes(Affix affix, int rateDivisor, bool appliesChanges)
    {
        var scalingType = affix.Source == RandSource.HeartSource ? LeagueWeekAttrDisType.HeartSource : LeagueWeekAttrDisType.None;
        long size = Math.Abs((long)affix.Values.Value2);
        foreach (var entry in EquipAttrsConfig.GetEntries(affix.Values.Value1))
        {
            if (DataManager.GetContainer<AttributeListingsConfig>().GetData(entry.mainType, entry.subType) is not { } listing)
                return false;
            if (!appliesChanges)
                continue;
            var kind = (ATTR_OVERLAY_TYPE)entry.numType;
            var amount = ApplyWeeklyLeagueScaling(new FFactor(listing.isRate ? size * 1000 / rateDivisor : size * 1000), scalingType, entry);
            if (!listing.isRate && kind is ATTR_OVERLAY_TYPE.RateAdd or ATTR_OVERLAY_TYPE.AngryRateAdd)
                amount /= rateDivisor;
            var field = ObjectPool<PropertyField>.Alloc();
            field.Set(entry.mainType, entry.subType, amount);
            if (affix.Values.Value2 > 0)
                m_Actor.UnitData.Attr?.Overlay(kind, field);
            else
                m_Actor.UnitData.Attr?.Discharge(kind, field);
            ObjectPool<PropertyField>.Free(field);
        }
        return true;
    }

    private static LeagueWeekAttrDisType GetWeeklyLeagueScalingType(RandSource source) => source switch
    {
        RandSource.FashionCustom or RandSource.FashionSuit => LeagueWeekAttrDisType.Fashion,
        RandSource.Pet => LeagueWeekAttrDisType.Pet,
        RandSource.HeartSource => LeagueWeekAttrDisType.HeartSource,
        _ => LeagueWeekAttrDisType.None,
    };

    /// <summary>Multiplies an attribute bonus by the scaling rate for weekly league battles, unless the attribute is exempt.</summary>
    private static FFactor ApplyWeeklyLeagueScaling(FFactor amount, LeagueWeekAttrDisType kind, AttrEntry entry)
    {
        var battle = BattleManager.Instance;
        var scalingRate = battle.GetRankWeekAttrDis(kind);
        bool isExempt = kind == LeagueWeekAttrDisType.HeartSource && battle.IsContainsAttributes(entry.mainType, entry.subType);
        return scalingRate == FFactor.one || isExempt ? amount : amount * scalingRate;
    }
}

public enum RandSource
{
    /// <summary>Any source that has no enum value of its own, such as runes or equipment affixes.</summary>
    None = 0,
    PassiveSkill = 1,
    /// <summary>The bonus effects of a piece of equipment. They are not random.</summary>
    EquipRands = 2,
    EquipEngrave = 3,
    /// <summary>The bonus effect of a single cosmetic item, not of a set.</summary>
    FashionCustom = 4,
    FashionSuit = 5,
    /// <summary>All cosmetics that the player owns, including unequipped ones.</summary>
    AppearFashion = 6,
    Military = 7,
    /// <summary>An optional skill effect that the player has enabled.</summary>
    SkillSet = 8,
    EquipSuit = 9,
    Pet = 10,
    AppearanceComponent = 11,
    /// <summary>Bonuses for the growth and resonance levels of the hero's equipment.</summary>
    GrowthResonance = 12,
    Title = 13,
    Skill = 14,
    Artifact = 15,
    HeartSource = 16,
    /// <summary>Additional bonus effects that the server assigns to a piece of equipment.</summary>
    Temphere80s = 17,
    /// <summary>The total score of the hero's temporary equipment.</summary>
    LiZhanScore = 18,
    /// <summary>The set bonuses of pet equipment.</summary>
    PetSuit = 19,
}
