using System.Reflection;
using Frameward.Game.Battle.Buffs.Kinds;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.ContentPipeline;

/// <summary>Checks table rows against other rows: skill levels that do not exist, and values that have no effect.</summary>
internal sealed class RowChecker(IReadOnlyCollection<object> records)
{
    private static readonly BATTLE_EFFECT_ATTR_TYPE[] _damage =
    [
        BATTLE_EFFECT_ATTR_TYPE.DamageRate, BATTLE_EFFECT_ATTR_TYPE.DamageFixedValue,
        BATTLE_EFFECT_ATTR_TYPE.TrueDamageRate, BATTLE_EFFECT_ATTR_TYPE.TrueFixDamage,
    ];

    private readonly Dictionary<int, SkillConfig> _skills = records.OfType<SkillConfig>().DistinctBy(skill => skill.id).ToDictionary(skill => skill.id);
    private readonly HashSet<int> _damageRows =
        [.. records.OfType<BattleEffectAttrConfig>().Where(numbers => TypesOf(numbers).Intersect(_damage).Any()).Select(numbers => numbers.id)];
    private readonly HashSet<int> _usedDamageRows = [.. records.OfType<BattleEffectConfig>().Where(hit => hit.hasDamage).Select(hit => hit.attrId)];
    private readonly HashSet<int> _costItems = [.. records.OfType<BattleGlobalConfig>().SelectMany(constants => constants.skillCostItems ?? [])];

    /// <summary>Monsters that are summoned at a certain skill level, which replaces a row for all levels with the row of that level.</summary>
    private readonly HashSet<int> _levelledMonsters =
        [.. records.OfType<SummonConfig>().Where(summon => summon.skillLvSource != 0).Select(summon => summon.relatedId)];

    private readonly Dictionary<Type, object> _previous = [];

    public IEnumerable<(string Path, string Text)> Check(object row) => row switch
    {
        BattleEffectAttrConfig numbers => CheckNumbers(numbers),
        BattleEffectConfig { hasDamage: false } hit when _damageRows.Contains(hit.attrId) && !_usedDamageRows.Contains(hit.attrId) =>
            [(nameof(hit.hasDamage), $"it is required here, because the row {hit.attrId} of {nameof(BattleEffectAttrsConfig)} has damage")],
        BuffConfig buff => CheckBuff(buff),
        SkillConfig skill => CheckSkill(skill),
        JobSkillConfig skill when _skills.ContainsKey(skill.skillId) && skill.skillMaxLv > 0 && !_skills.ContainsKey(skill.skillId + skill.skillMaxLv) =>
            [(nameof(skill.skillMaxLv), $"skill {skill.skillId} has no level {skill.skillMaxLv}")],
        MonsterConfig monster when !_levelledMonsters.Contains(monster.id) =>
        [
            .. CheckCast(nameof(monster.attackSkillID), monster.attackSkillID),
            .. (monster.skillIDs ?? []).SelectMany((skill, i) => CheckCast($"{nameof(monster.skillIDs)}[{i}]", skill)),
        ],
        _ => CheckSequence(row),
    };

    /// <summary>Reports a skill that cannot be cast because it has no timeline, such as the row that all levels of a skill share.</summary>
    public IEnumerable<(string Path, string Text)> CheckCast(string path, int id)
    {
        if (_skills.TryGetValue(id, out var skill) && string.IsNullOrEmpty(skill.skillActon) && string.IsNullOrEmpty(skill.skillActonPvp))
            yield return (path, $"skill {id} cannot be cast, because it has no {nameof(skill.skillActon)}");
    }

    private IEnumerable<(string, string)> CheckSkill(SkillConfig skill)
    {
        if (skill.initialId != 0 && skill.id != skill.initialId + skill.level)
            yield return (nameof(skill.id), $"it must be {skill.initialId + skill.level}: {nameof(skill.initialId)} plus {nameof(skill.level)}");
        if (skill.costItem is { } cost && !_costItems.Contains(cost.itemId))
            yield return ($"{nameof(skill.costItem)}.{nameof(cost.itemId)}",
                $"heroes cannot pay with item {cost.itemId}: add it to {nameof(BattleGlobalConfig.skillCostItems)} of {nameof(BattleGlobalConfig)}");
        if (skill.chargeStages is { Length: > 0 } && _skills.TryGetValue(skill.initialId, out var shared) && !shared.isCharge)
            yield return (nameof(skill.chargeStages), $"they have no effect without {nameof(skill.isCharge)} in the row {skill.initialId}");
        if (_skills.ContainsKey(skill.qteSkillId) && !_skills.Values.Any(next => next.initialId == skill.qteSkillId && next.level == skill.level))
            yield return (nameof(skill.qteSkillId), $"skill {skill.qteSkillId} has no level {skill.level}");
    }

    private static BATTLE_EFFECT_ATTR_TYPE[] TypesOf(BattleEffectAttrConfig numbers) =>
        Array.ConvertAll(numbers.acs ?? [], number => (BATTLE_EFFECT_ATTR_TYPE)(int.TryParse(number.Split(':')[0], out int type) ? type : -1));

    private static IEnumerable<(string, string)> CheckNumbers(BattleEffectAttrConfig numbers)
    {
        var types = TypesOf(numbers);
        for (int i = 0; i < types.Length; i++)
            if (Array.IndexOf(types, types[i]) < i)
                yield return ($"{nameof(numbers.acs)}[{i}]", $"only the first number of type {types[i]:D} has an effect");
        if (types.Contains(BATTLE_EFFECT_ATTR_TYPE.ForceDist) != types.Contains(BATTLE_EFFECT_ATTR_TYPE.ForceSpeed))
            yield return (nameof(numbers.acs),
                $"a push needs a distance, type {BATTLE_EFFECT_ATTR_TYPE.ForceDist:D}, and a speed, type {BATTLE_EFFECT_ATTR_TYPE.ForceSpeed:D}");
    }

    private static IEnumerable<(string, string)> CheckBuff(BuffConfig buff)
    {
        if (BuffTypeInfo.Get((BUFF_TYPE)buff.buffType).HasTraits(BuffTraits.HasHeartbeat) && buff is { heartInterval: <= 0, heartIntervalPvp: <= 0 })
            yield return (nameof(buff.heartInterval), $"a buff of type {buff.buffType} has no effect without heartbeats");
        if (BuffsConfig.IsHalo(buff) && buff.radius <= 0)
            yield return (nameof(buff.radius), "a halo has no effect without a radius");
    }

    /// <summary>Reports gaps between consecutive rows of a table whose rows continue each other.</summary>
    private IEnumerable<(string, string)> CheckSequence(object row)
    {
        var type = row.GetType();
        _previous.TryGetValue(type, out object? previous);
        foreach (var start in type.GetFields().Where(field => field.IsDefined(typeof(CountsOnAttribute))))
        {
            _previous[type] = row;
            var end = type.GetField(start.GetCustomAttribute<CountsOnAttribute>()!.From ?? start.Name)!;
            int first = (int)start.GetValue(row)!;
            if (previous != null && (int)end.GetValue(previous)! + 1 is var next && next != first)
                yield return (start.Name, $"it must be {next}, because the rows continue each other without a gap");
            if ((int)end.GetValue(row)! < first)
                yield return (end.Name, $"it must not be less than {start.Name}, which is {first}");
        }
    }
}
