/*
 * Finds mistakes in configuration rows that show only when rows are held against each other. The
 * constructor builds its lookups from the full collection of records. Check then picks a rule by
 * the type of one row and returns pairs of a field path and a message. Rows that no rule claims
 * are compared with the row of the same type checked before them, so rows must come in table
 * order, and the results must be enumerated for that memory to advance. References to skills that
 * do not exist yield nothing here.
 */
using System.Reflection;
using Frameward.Game.Battle.Buffs.Kinds;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Pets;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.ContentPipeline;

/// <summary>Compares table rows with each other. Reports missing skill levels and values that have no effect.</summary>
internal sealed class RowChecker(IReadOnlyCollection<object> records)
{
    /// <summary>
    /// One of these types among the entries of a row is enough for the row to count as damaging.
    /// </summary>
    private static readonly BATTLE_EFFECT_ATTR_TYPE[] _damageAttributeTypes =
    [
        BATTLE_EFFECT_ATTR_TYPE.DamageRate, BATTLE_EFFECT_ATTR_TYPE.DamageFixedValue,
        BATTLE_EFFECT_ATTR_TYPE.TrueDamageRate, BATTLE_EFFECT_ATTR_TYPE.TrueFixDamage,
    ];

    /// <summary>
    /// ToDictionary throws on a repeated key, so DistinctBy keeps only the first row of each id.
    /// </summary>
    private readonly Dictionary<int, SkillConfig> _skillsById = records.OfType<SkillConfig>().DistinctBy(skill => skill.id).ToDictionary(skill => skill.id);
    /// <summary>
    /// A general row and rows for single skills can share an id. The id counts as damaging as soon
    /// as one of them has a damage type.
    /// </summary>
    private readonly HashSet<int> _damageAttributeRowIds =
        [.. records.OfType<BattleEffectAttrConfig>().Where(effectAttributes => GetEffectAttributeTypes(effectAttributes).Intersect(_damageAttributeTypes).Any())
            .Select(effectAttributes => effectAttributes.id)];
    /// <summary>
    /// Hits with and without damage may share a row. Check leaves a hit without damage alone if its
    /// row is in this set, since another hit makes use of the damage values.
    /// </summary>
    private readonly HashSet<int> _attributeRowIdsUsedByDamagingHits = [.. records.OfType<BattleEffectConfig>().Where(hit => hit.hasDamage)
        .Select(hit => hit.attrId)];
    private readonly HashSet<int> _skillCostItemIds = [.. records.OfType<BattleGlobalConfig>().SelectMany(constants => constants.skillCostItems ?? [])];

    /// <summary>Monsters whose skill level depends on their summoner. Their skills are not checked, because this level is unknown.</summary>
    private readonly HashSet<int> _monsterIdsWithInheritedSkillLevel =
        [.. records.OfType<SummonConfig>().Where(summon => summon.skillLvSource != 0).Select(summon => summon.relatedId)];

    /// <summary>
    /// Holds base ids, that is the initialId of each skill and not the id of a single level,
    /// because Check looks up the skillID of a hit in it.
    /// </summary>
    private readonly HashSet<int> _skillIdsOfMonsters = GetSkillIdsOfMonsters(records);
    private readonly HashSet<int> _hitIdsWithDisplay = [.. records.OfType<BattleHurtDisplayConfig>().Select(display => display.attackerEffectlId)];
    /// <summary>
    /// Rows with a skillId of 0 are the general ones, against which CheckEffectAttributes holds the
    /// rows for single skills.
    /// </summary>
    private readonly Dictionary<int, BattleEffectAttrConfig> _generalEffectAttributesById = records.OfType<BattleEffectAttrConfig>()
        .Where(effectAttributes => effectAttributes.skillId == 0).DistinctBy(effectAttributes => effectAttributes.id)
        .ToDictionary(effectAttributes => effectAttributes.id);

    /// <summary>
    /// Makes the checker stateful: a second pass over a table with the same instance would compare
    /// its first row with the last row of the first pass.
    /// </summary>
    private readonly Dictionary<Type, object> _previousRowsByType = [];

    /// <summary>
    /// Arms are tried from the top, and a row that fails its guard falls through to the last arm,
    /// where it is compared with its predecessor. A hit without findings gets there, but a
    /// BuffConfig or SkillConfig does not. The ids of skill levels follow the base id: for a
    /// JobSkillConfig with skillId 100 and skillMaxLv 5, row 105 must exist.
    /// </summary>
    public IEnumerable<(string Path, string Text)> Check(object row) => row switch
    {
        BattleEffectAttrConfig effectAttributes => CheckEffectAttributes(effectAttributes),
        BattleEffectConfig { hasDamage: false } hit when _damageAttributeRowIds.Contains(hit.attrId)
            && !_attributeRowIdsUsedByDamagingHits.Contains(hit.attrId) =>
            [(nameof(hit.hasDamage), $"it is required here, because the row {hit.attrId} of {nameof(BattleEffectAttrsConfig)} has damage")],
        BattleEffectConfig { hasDamage: true } hit when _skillIdsOfMonsters.Contains(hit.skillID) && !_hitIdsWithDisplay.Contains(hit.id) =>
            [(nameof(hit.id), $"the hit looks like one of a hero: add a row with the {nameof(BattleHurtDisplayConfig.attackerEffectlId)} {hit.id} "
                + $"to {nameof(BattleHurtDisplaysConfig)}")],
        BuffConfig buff => CheckBuff(buff),
        BuffStatusConfig rules => CheckStacking(rules),
        SkillConfig skill => CheckSkill(skill),
        JobSkillConfig skill when _skillsById.ContainsKey(skill.skillId) && skill.skillMaxLv > 0
            && !_skillsById.ContainsKey(skill.skillId + skill.skillMaxLv) =>
            [(nameof(skill.skillMaxLv), $"skill {skill.skillId} has no level {skill.skillMaxLv}")],
        MonsterConfig monster when !_monsterIdsWithInheritedSkillLevel.Contains(monster.id) =>
        [
            .. CheckSkillHasTimeline(nameof(monster.attackSkillID), monster.attackSkillID),
            .. (monster.skillIDs ?? []).SelectMany((skill, i) => CheckSkillHasTimeline($"{nameof(monster.skillIDs)}[{i}]", skill)),
        ],
        PetConfig pet => CheckSkillHasFirstLevel(nameof(pet.skill), pet.skill),
        PetEquipConfig equipment => CheckSkillHasFirstLevel(nameof(equipment.skill), equipment.skill),
        WeaponShapeTypeConfig shape when shape.id != shape.typeId =>
            [(nameof(shape.typeId), $"it must be {shape.id}, like the {nameof(shape.id)}, because the game uses both numbers to find the row")],
        _ => CheckAgainstPreviousRow(row),
    };

    /// <summary>Reports a skill that cannot be cast because its row has no timeline.</summary>
    public IEnumerable<(string Path, string Text)> CheckSkillHasTimeline(string path, int id)
    {
        // One of the two timelines is enough to pass.
        if (_skillsById.TryGetValue(id, out var skill) && string.IsNullOrEmpty(skill.skillActon) && string.IsNullOrEmpty(skill.skillActonPvp))
            yield return (path, $"skill {id} cannot be cast, because it has no {nameof(skill.skillActon)}");
    }

    private IEnumerable<(string, string)> CheckSkillHasFirstLevel(string path, int baseId)
    {
        // A row whose initialId is its own id is a base row, with level 0 by the rule in
        // CheckSkill. For base 200, row 201 must exist. An id that already names a higher level is
        // passed over.
        if (_skillsById.TryGetValue(baseId, out var skill) && skill.initialId == baseId && !_skillsById.ContainsKey(baseId + 1))
            yield return (path, $"skill {baseId} has no level 1");
    }

    private IEnumerable<(string, string)> CheckSkill(SkillConfig skill)
    {
        // With an initialId of 1000 and a level of 3, the id must be 1003. Other checks find a
        // level by adding it to the base id, so they rely on this. An initialId of 0 exempts the
        // row.
        if (skill.initialId != 0 && skill.id != skill.initialId + skill.level)
            yield return (nameof(skill.id), $"it must be {skill.initialId + skill.level}: {nameof(skill.initialId)} plus {nameof(skill.level)}");
        if (skill.costItem is { } cost && !_skillCostItemIds.Contains(cost.itemId))
            yield return ($"{nameof(skill.costItem)}.{nameof(cost.itemId)}",
                $"heroes cannot pay with item {cost.itemId}: add it to {nameof(BattleGlobalConfig.skillCostItems)} of {nameof(BattleGlobalConfig)}");
        // Charging and walk modes are read from the base row, even when a higher level is checked.
        // If there is no such row this is null, and both checks below stay silent.
        var baseSkill = _skillsById.GetValueOrDefault(skill.initialId);
        if (skill.chargeStages is { Length: > 0 } && baseSkill is { isCharge: false })
            yield return (nameof(skill.chargeStages), $"they have no effect without {nameof(skill.isCharge)} in the row {skill.initialId}");
        // Runs the same test for normal and PvP values. The speed and timeline come from the
        // checked row itself, and a variant without a timeline needs no speed.
        foreach (var (field, speed, walkMode, timeline) in ((string, int, int?, string?)[])[
            (nameof(skill.walkSpeedRate), skill.walkSpeedRate, baseSkill?.walkMode, skill.skillActon),
            (nameof(skill.walkSpeedRatePvp), skill.walkSpeedRatePvp, baseSkill?.walkModePvp, skill.skillActonPvp)])
            if (walkMode == (int)SKILL_WALK_MODE.CanWalk && speed == 0 && !string.IsNullOrEmpty(timeline))
                yield return (field, "a value is required here, because the caster can walk during the skill");
        // The follow-up skill must exist at the same level: a skill of level 3 with qteSkillId 500
        // needs a row with initialId 500 and level 3.
        if (_skillsById.ContainsKey(skill.qteSkillId) && !_skillsById.Values.Any(next => next.initialId == skill.qteSkillId && next.level == skill.level))
            yield return (nameof(skill.qteSkillId), $"skill {skill.qteSkillId} has no level {skill.level}");
    }

    /// <summary>
    /// Takes the number before the colon, so "12:300" gives type 12. Text that is not a number
    /// becomes -1 instead of being dropped, which keeps positions equal to those in acs, as the
    /// reported indexes require.
    /// </summary>
    private static BATTLE_EFFECT_ATTR_TYPE[] GetEffectAttributeTypes(BattleEffectAttrConfig effectAttributes) =>
        Array.ConvertAll(effectAttributes.acs ?? [], number => (BATTLE_EFFECT_ATTR_TYPE)(int.TryParse(number.Split(':')[0], out int type) ? type : -1));

    /// <summary>Returns the base ids of all skills of monsters that fight against the heroes.</summary>
    private static HashSet<int> GetSkillIdsOfMonsters(IReadOnlyCollection<object> records)
    {
        // Field initializers cannot use instance members, so this static method builds its own map
        // instead of reading _skillsById.
        var baseIds = records.OfType<SkillConfig>().DistinctBy(skill => skill.id).ToDictionary(skill => skill.id, skill => skill.initialId);
        // A monster may name a skill at some level: 3002 with an initialId of 3000 adds 3000.
        // Unknown skills and those without a base both come out as 0 and are dropped.
        return [.. records.OfType<MonsterConfig>().Where(monster => (MONSTER_TYPE)monster.type is not (MONSTER_TYPE.Summon or MONSTER_TYPE.JobSummon))
            .SelectMany(monster => (monster.skillIDs ?? []).Append(monster.attackSkillID)).Select(id => baseIds.GetValueOrDefault(id)).Where(id => id != 0)];
    }

    /// <summary>
    /// Only null counts as a missing PvP value. An empty array passes, so a row can state that it
    /// has none.
    /// </summary>
    private IEnumerable<(string, string)> CheckEffectAttributes(BattleEffectAttrConfig effectAttributes)
    {
        // A row for one skill replaces the whole general row, so it also needs its own values for PvP.
        if (effectAttributes.skillId != 0 && _generalEffectAttributesById.TryGetValue(effectAttributes.id, out var general))
            foreach (var (field, value, generalValue) in ((string, Array?, Array?)[])[
                (nameof(general.acPvps), effectAttributes.acPvps, general.acPvps), (nameof(general.buffIdPvps), effectAttributes.buffIdPvps, general.buffIdPvps)])
                if (generalValue is { Length: > 0 } && value == null)
                    yield return (field, $"a value is required here, because the row without a {nameof(general.skillId)} has one for battles between players");
        var types = GetEffectAttributeTypes(effectAttributes);
        // IndexOf returns the first position of a type. For types 3, 5, 3 it gives 0 at i = 2, so
        // acs[2] is reported and acs[0] is not.
        for (int i = 0; i < types.Length; i++)
            if (Array.IndexOf(types, types[i]) < i)
                yield return ($"{nameof(effectAttributes.acs)}[{i}]", $"only the first entry of type {types[i]:D} has an effect");
        // Comparing the two booleans reports a row that has exactly one of the types; both or
        // neither pass.
        if (types.Contains(BATTLE_EFFECT_ATTR_TYPE.ForceDist) != types.Contains(BATTLE_EFFECT_ATTR_TYPE.ForceSpeed))
            yield return (nameof(effectAttributes.acs),
                $"a knockback requires both a distance, type {BATTLE_EFFECT_ATTR_TYPE.ForceDist:D}, and a speed, type {BATTLE_EFFECT_ATTR_TYPE.ForceSpeed:D}");
    }

    private static IEnumerable<(string, string)> CheckBuff(BuffConfig buff)
    {
        // One positive interval is enough, so a buff may have a heartbeat in only one of the two
        // modes.
        if (BuffTypeDefinition.Get((BUFF_TYPE)buff.buffType).HasTraits(BuffTraits.HasHeartbeat) && buff is { heartInterval: <= 0, heartIntervalPvp: <= 0 })
            yield return (nameof(buff.heartInterval), $"a buff of type {buff.buffType} has no effect without a heartbeat interval");
        // Each mode is judged on its own: an interval of 500 with a spread interval of 0 is
        // reported, but a mode without a heartbeat needs no spread interval.
        if ((BUFF_TYPE)buff.buffType == BUFF_TYPE.Burn)
            foreach (var (field, interval, spreadInterval) in ((string, int, int)[])[
                (nameof(buff.heartInterval2), buff.heartInterval, buff.heartInterval2),
                (nameof(buff.heartInterval2Pvp), buff.heartIntervalPvp, buff.heartInterval2Pvp)])
                if (interval > 0 && spreadInterval <= 0)
                    yield return (field, "a value is required here, because the fire spreads in every logic step otherwise");
        if (BuffsConfig.IsHalo(buff) && buff.radius <= 0)
            yield return (nameof(buff.radius), "a halo has no effect without a radius");
        // Independent of the radius check, so one halo can yield both findings.
        if (BuffsConfig.IsHalo(buff)
            && (BUFF_TARGET_TYPE)buff.target is BUFF_TARGET_TYPE.Self or BUFF_TARGET_TYPE.Boss or BUFF_TARGET_TYPE.Monster or BUFF_TARGET_TYPE.Region)
            yield return (nameof(buff.target), $"a halo with the target {(BUFF_TARGET_TYPE)buff.target} affects all units, friends and enemies alike");
    }

    private static IEnumerable<(string, string)> CheckStacking(BuffStatusConfig rules)
    {
        // The id of this row is itself a buff type, the one that the rules in statuss are about.
        bool canStack = BuffTypeDefinition.Get((BUFF_TYPE)rules.id).HasTraits(BuffTraits.Stacks);
        // If statuss is null the comparison is false and the loop does not run. Overlay passes
        // only if the type can stack and the rule names that same type: in row 7, a rule for type
        // 7 may pass, while one for type 8 is reported.
        for (int i = 0; i < rules.statuss?.Length; i++)
            if (rules.statuss[i] is { value: (int)BUFF_ADDITION_STATUS.Overlay } rule && !(canStack && rule.type == rules.id))
                yield return ($"{nameof(rules.statuss)}[{i}].{nameof(rule.value)}", $"a buff of type {rule.type} cannot be stacked on one of type {rules.id}");
    }

    /// <summary>
    /// Reports gaps and overlaps between a row and the previous row of the same table, for all fields marked with <see cref="ConsecutiveAttribute"/>.
    /// </summary>
    private IEnumerable<(string, string)> CheckAgainstPreviousRow(object row)
    {
        var type = row.GetType();
        // Read before the loop overwrites the entry, so that several marked fields are all
        // compared with the same earlier row. It is null for the first row, which then only has
        // its own range checked.
        _previousRowsByType.TryGetValue(type, out object? previous);
        foreach (var start in type.GetFields().Where(field => field.IsDefined(typeof(ConsecutiveAttribute))))
        {
            // Stored inside the loop, so types without marked fields are not remembered.
            _previousRowsByType[type] = row;
            // Without a RangeEndField the start field is also the end, so its values must rise by
            // exactly 1 from row to row.
            var end = type.GetField(start.GetCustomAttribute<ConsecutiveAttribute>()!.RangeEndField ?? start.Name)!;
            // The cast unboxes the value, so marked fields and their end fields must hold an int.
            int first = (int)start.GetValue(row)!;
            // If the previous row ends at 10, this one must start at 11: 12 would leave a gap and
            // 10 an overlap.
            if (previous != null && (int)end.GetValue(previous)! + 1 is var next && next != first)
                yield return (start.Name, $"it must be {next}, because each row must start where the previous one ends");
            if ((int)end.GetValue(row)! < first)
                yield return (end.Name, $"it must not be less than {start.Name}, which is {first}");
        }
    }
}
