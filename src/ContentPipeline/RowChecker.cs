using System.Reflection;
using Frameward.Game.Battle.Buffs.Kinds;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.SkillFiles;
using Frameward.Game.SkillFiles.CombatElements;
using Netprotocol;

namespace Frameward.ContentPipeline;

/// <summary>Looks for rows that are sound by themselves and yet do nothing, or not what they say.</summary>
internal sealed class RowChecker
{
    /// <summary>Kinds of numbers that count only when the hit allows it, by the switch that does.</summary>
    private readonly Dictionary<FieldInfo, List<int>> _switches = [];

    private const string Unless = $"has no entry there in {nameof(BuffStatussConfig)}";

    private readonly ILookup<int, int[]> _buffsOfHits;
    private readonly Dictionary<int, BuffConfig> _buffs; // by their type, one of each
    private readonly Dictionary<int, int> _buffTypes; // by the id of a buff

    // What heroes use against each other, if the game lets them: skills, the numbers of their hits, and buffs
    private readonly HashSet<int> _duelSkills = [], _duelHits;

    private readonly HashSet<int> _followUps; // skills that follow others, by their first id
    private readonly HashSet<int> _costItems; // items with which heroes can pay for skills
    private readonly HashSet<int> _guards; // types that refuse or end others

    private readonly ILookup<int, int> _refusals; // by the type that is refused, the types beside which it is
    private readonly Dictionary<int, SkillConfig> _skills;
    private readonly HashSet<int> _timedBuffs; // those that a timeline gives for a time of its own
    private readonly HashSet<int> _givenInDuels; // buffs that hits give when heroes fight each other
    private readonly ILookup<int, BattleEffectAttrConfig> _numbers; // of hits
    private readonly ILookup<int, BattleEffectConfig> _hits; // by the id of their numbers
    private readonly MonsterChecker _monsters;
    private readonly ScriptChecker _scripts;

    public RowChecker(IReadOnlyCollection<object> rows, ScriptChecker scripts, TreeChecker trees)
    {
        (_scripts, _monsters) = (scripts, new MonsterChecker(rows, scripts, trees));
        foreach (var kind in typeof(BATTLE_EFFECT_ATTR_TYPE).GetFields(BindingFlags.Public | BindingFlags.Static))
            if (kind.GetCustomAttribute<OnlyWithAttribute>()?.By is { } name && typeof(BattleEffectConfig).GetField(name) is { } partner)
            {
                if (!_switches.TryGetValue(partner, out var kinds))
                    _switches.Add(partner, kinds = []);
                kinds.Add((int)kind.GetRawConstantValue()!);
            }
        _numbers = rows.OfType<BattleEffectAttrConfig>().ToLookup(row => row.id);
        _hits = rows.OfType<BattleEffectConfig>().ToLookup(hit => hit.attrId);
        _givenInDuels = [.. rows.OfType<BattleEffectAttrConfig>().SelectMany(row => row.buffIdPvps ?? [])];
        _buffsOfHits = rows.OfType<BattleEffectAttrConfig>().ToLookup(row => row.id, row => row.buffIds ?? []);
        _buffTypes = rows.OfType<BuffConfig>().DistinctBy(buff => buff.id).ToDictionary(buff => buff.id, buff => buff.buffType);
        _buffs = rows.OfType<BuffConfig>().DistinctBy(buff => buff.buffType).ToDictionary(buff => buff.buffType);
        if (rows.OfType<LevelConfig>().Any(level => level.battleType == (int)BATTLE_TYPE.PVP))
            _duelSkills = [.. rows.OfType<JobSkillConfig>().Select(skill => skill.skillId)];
        _costItems = [.. rows.OfType<BattleGlobalConfig>().SelectMany(constants => constants.skillCostItems ?? [])];
        _duelHits = [.. rows.OfType<BattleEffectConfig>().Where(hit => _duelSkills.Contains(hit.skillID)).Select(hit => hit.attrId)];
        _guards = [.. from present in rows.OfType<BuffStatusConfig>()
                      where present.statuss?.Any(status => status?.value is (int)BUFF_ADDITION_STATUS.None or (int)BUFF_ADDITION_STATUS.Cover && status.type != present.id) == true
                      select present.id];
        _refusals = rows.OfType<BuffStatusConfig>().Where(present => _buffs.ContainsKey(present.id))
            .SelectMany(present => _buffs.Keys.Except((present.statuss ?? []).Select(status => status?.type ?? 0)).Select(type => (type, present.id)))
            .ToLookup(pair => pair.type, pair => pair.id);
        _skills = rows.OfType<SkillConfig>().DistinctBy(skill => skill.id).ToDictionary(skill => skill.id);
        _followUps = [.. _skills.Values.Select(skill => skill.qteSkillId).Where(id => id != 0)];
        var timelines = rows.OfType<SkillActionDataBase>().ToList();
        _timedBuffs =
        [
            .. timelines.Where(timeline => timeline.startBuffTime > 0).Select(timeline => timeline.startBuffId),
            .. timelines.SelectMany(timeline => timeline.elementList).OfType<SkillActionBuffItem>().Where(item => item is { isCustomTime: true, buffTime: > 0 }).Select(item => item.effectID),
        ];
    }

    /// <param name="says">Whether the source has a value for a field, which may be 0.</param>
    public IEnumerable<(string Path, string Text)> Check(object row, Func<string, bool> says) => row switch
    {
        BattleEffectConfig hit => [.. LostBuffs(hit), .. LostNumbers(hit)],
        BattleEffectAttrConfig numbers => LostTwins(numbers),
        BuffConfig buff => LostBuff(buff, says),
        MonsterConfig monster => [.. LostSkills(monster), .. _monsters.Check(monster, says)],
        UnitAttrConfig attributes => _monsters.Check(attributes),
        BattlePlayerInfo hero => LostSkills(hero),
        BuffStatusConfig present when _refusals.Where(types => types.Count() == 1 && types.Contains(present.id)).Select(types => types.Key).ToList() is { Count: > 0 } refused =>
            [(nameof(present.statuss), $"whoever has a buff of type {present.id} gets none of type {string.Join(", ", refused)}, which {Unless}")],
        JobSkillConfig skill when _skills.ContainsKey(skill.skillId) && skill.skillMaxLv > 0 && !_skills.ContainsKey(skill.skillId + skill.skillMaxLv) =>
            [(nameof(skill.skillMaxLv), $"skill {skill.skillId} has no level {skill.skillMaxLv}")],
        SkillConfig skill => LostSkill(skill, says),
        _ => [],
    };

    private IEnumerable<(string, string)> LostSkill(SkillConfig skill, Func<string, bool> says)
    {
        // A copy keeps the number of the original, whose id is taken.
        if (skill.initialId != 0 && skill.id != skill.initialId + skill.level)
            yield return _skills.ContainsKey(skill.initialId + skill.level)
                ? (nameof(skill.initialId), $"{skill.id - skill.level} belongs here, {nameof(skill.id)} less {nameof(skill.level)}")
                : (nameof(skill.id), $"{skill.initialId + skill.level} belongs here, {nameof(skill.initialId)} plus {nameof(skill.level)}, which is {skill.level}");
        if (_duelSkills.Contains(skill.initialId) && !string.IsNullOrEmpty(skill.skillActon) && string.IsNullOrEmpty(skill.skillActonPvp) && !says(nameof(skill.skillActonPvp)))
            yield return (nameof(skill.id), $"heroes cannot use it against each other: {nameof(skill.skillActonPvp)} is missing");
        else if (_duelSkills.Contains(skill.initialId) && skill is { cdTime: > 0, cdTimePvp: 0, skillActonPvp: not (null or "") } && !says(nameof(skill.cdTimePvp)))
            yield return (nameof(skill.cdTime), $"it has no rest when heroes fight each other: {nameof(skill.cdTimePvp)} is missing");
        if (skill.costItem is { } cost && !_costItems.Contains(cost.itemId))
            yield return ($"{nameof(skill.costItem)}.{nameof(cost.itemId)}",
                $"no hero can pay it: {nameof(BattleGlobalConfig.skillCostItems)} of {nameof(BattleGlobalConfig)} lacks {cost.itemId}");
        if (skill.chargeStages is { Length: > 0 } stages)
        {
            if (_skills.TryGetValue(skill.initialId, out var shared) && !shared.isCharge)
                yield return (nameof(skill.chargeStages), $"they count only with {nameof(skill.isCharge)} in the row {skill.initialId}");
            else if (skill.maxChargeFreeTime > 0 && stages[^1].time > skill.maxChargeFreeTime)
                yield return (nameof(skill.chargeStages), $"the charge never lasts so long: it is over after {skill.maxChargeFreeTime} ms");
        }
        if (_skills.ContainsKey(skill.qteSkillId) && !_skills.Values.Any(next => next.initialId == skill.qteSkillId && next.level == skill.level))
            yield return (nameof(skill.qteSkillId), $"nothing follows: skill {skill.qteSkillId} has no level {skill.level}");
        if (skill is { isQteSkill: true, qtePandoraId: 0 } && _followUps.Contains(skill.initialId) && !says(nameof(skill.qtePandoraId)))
            yield return (nameof(skill.isQteSkill), $"the button is dead after the first cast: without a {nameof(skill.qtePandoraId)} nothing shows this follow-up, or ends the wait for it");
    }

    private IEnumerable<(string, string)> LostTwins(BattleEffectAttrConfig numbers)
    {
        if (numbers.acs?.Length > 0 && numbers.acPvps == null && _duelHits.Contains(numbers.id))
            yield return (nameof(numbers.acs), $"the hit has no numbers when heroes fight each other: {nameof(numbers.acPvps)} is missing");
        if (numbers.skillId != 0 && _numbers[numbers.id].All(row => row.skillId != 0) && !_hits[numbers.id].Any(hit => InitialOf(hit.skillID) == InitialOf(numbers.skillId)))
            yield return (nameof(numbers.skillId), $"only skill {numbers.skillId} has these numbers: the row for all others, without a {nameof(numbers.skillId)}, is missing");
        int[] kinds = [.. (numbers.acs ?? []).Select(KindOf)];
        if (kinds.Contains((int)BATTLE_EFFECT_ATTR_TYPE.ForceDist) != kinds.Contains((int)BATTLE_EFFECT_ATTR_TYPE.ForceSpeed))
            yield return (nameof(numbers.acs), $"a push needs both a distance, {BATTLE_EFFECT_ATTR_TYPE.ForceDist:D}, and a speed, {BATTLE_EFFECT_ATTR_TYPE.ForceSpeed:D}");
        for (int i = 0; i < kinds.Length; i++)
            if (Array.IndexOf(kinds, kinds[i]) < i)
                yield return ($"{nameof(numbers.acs)}[{i}]", $"only the first number of the kind {kinds[i]} counts");
    }

    private int InitialOf(int skill) => _skills.TryGetValue(skill, out var row) ? row.initialId : skill;

    public static int KindOf(string number) => int.TryParse(number.Split(':')[0], out int kind) ? kind : -1;

    /// <summary>Numbers of kinds that a hit does not use, and switches without a number.</summary>
    private IEnumerable<(string, string)> LostNumbers(BattleEffectConfig hit)
    {
        if (!_numbers.Contains(hit.attrId))
            yield break;
        HashSet<int> kinds = [.. _numbers[hit.attrId].SelectMany(row => row.acs ?? []).Select(KindOf)];
        bool heals = kinds.Contains((int)BATTLE_EFFECT_ATTR_TYPE.RecoverRate) || kinds.Contains((int)BATTLE_EFFECT_ATTR_TYPE.RecoverFixedValue);
        if (heals != (hit.hitOutput == (int)HIT_OUTPUT_TYPE.REINFORCE) && kinds.Count > 0)
            yield return (nameof(hit.hitOutput), heals ? $"its healing counts only with {HIT_OUTPUT_TYPE.REINFORCE:D}" : $"a hit that heals needs {BATTLE_EFFECT_ATTR_TYPE.RecoverRate:D} or {BATTLE_EFFECT_ATTR_TYPE.RecoverFixedValue:D} in the row {hit.attrId} of {nameof(BattleEffectAttrsConfig)}");
        else if (!heals && hit.hasDamage && hit.effectTargetType is (int)EFFECT_TARGET_TYPE.Friend or (int)EFFECT_TARGET_TYPE.AllFriend or (int)EFFECT_TARGET_TYPE.FriendWithoutMaster)
            yield return (nameof(hit.effectTargetType), "it hurts friends");
        foreach (var (partner, needed) in _switches)
        {
            bool isOn = (bool)partner.GetValue(hit)!;
            int at = needed.FindIndex(kinds.Contains), used = at < 0 ? -1 : needed[at];
            if (!isOn && used >= 0)
                yield return (partner.Name, $"without it the hit does not use its {used} {(BATTLE_EFFECT_ATTR_TYPE)used}");
            else if (isOn && used < 0 && kinds.Count > 0)
                yield return (partner.Name, $"it needs a number in the row {hit.attrId} of {nameof(BattleEffectAttrsConfig)}, such as {needed[0]} {(BATTLE_EFFECT_ATTR_TYPE)needed[0]}");
        }
    }

    private IEnumerable<(string, string)> LostSkills(MonsterConfig monster)
    {
        if (WhyNeverCast(monster.attackSkillID) is { } reason)
            yield return (nameof(monster.attackSkillID), reason);
        for (int i = 0; i < monster.skillIDs?.Length; i++)
            if (WhyNeverCast(monster.skillIDs[i]) is { } why)
                yield return ($"{nameof(monster.skillIDs)}[{i}]", why);
    }

    private IEnumerable<(string, string)> LostSkills(BattlePlayerInfo hero)
    {
        for (int i = 0; i < hero.Combos.Count; i++)
        {
            var combo = hero.Combos[i];
            if (hero.Combos.Take(i).Any(other => other.SlotId == combo.SlotId))
                yield return ($"combos[{i}].slotId", $"slot {combo.SlotId} holds other skills already");
            for (int j = 0; j < combo.SkillIds.Count; j++)
                if (WhyNeverCast(combo.SkillIds[j], follows: j > 0) is { } reason)
                    yield return ($"combos[{i}].skillIds[{j}]", reason);
        }
    }

    /// <param name="follows">It is cast out of the skill before it, for which it needs no preconditions.</param>
    private string? WhyNeverCast(int id, bool follows = false)
    {
        if (!_skills.TryGetValue(id, out var skill))
            return null; // it is named as missing, or names nothing
        if (!HasTimeline(skill))
            return $"skill {id} is never cast: it has no {nameof(skill.skillActon)}"
                + (_skills.Values.FirstOrDefault(level => level.initialId == id && HasTimeline(level)) is { } first ? $"; perhaps {first.id}, its level {first.level}" : "");
        return !follows && _skills.TryGetValue(skill.initialId, out var shared) && shared is { preConditions: null or [], preConditionPvps: null or [] }
            && !IsCastByScript(id) && !IsCastByScript(shared.id)
            ? $"skill {id} is never cast: {shared.id} has no {nameof(shared.preConditions)}" : null;

        bool IsCastByScript(int skill) => _scripts.Uses($"{skill}", ScriptChecker.BattleScripts);
    }

    private static bool HasTimeline(SkillConfig skill) => !string.IsNullOrEmpty(skill.skillActon) || !string.IsNullOrEmpty(skill.skillActonPvp);

    private IEnumerable<(string, string)> LostBuff(BuffConfig buff, Func<string, bool> says)
    {
        if (buff.prob == 0 && (buff.probPvp == 0 || buff.duration > 0))
            yield return (nameof(buff.prob), "nobody ever gets it: 1000 is always, 0 never");
        var kind = BuffKind.Of((BUFF_TYPE)buff.buffType);
        if (kind.Has(BuffRules.Beats) && buff.heartInterval <= 0 && buff.prob != 0)
            yield return (nameof(buff.heartInterval), "without heartbeats a buff of this type does nothing");
        else if (buff.heartInterval > buff.duration && buff is { duration: > 0, isStartHeart: false })
            yield return (nameof(buff.heartInterval), $"it is over before its first heartbeat, after {buff.duration} ms");
        if (kind.Has(BuffRules.IsDescribed) && buff is { prob: not 0, limitAbilitiys: null or [], attrPropertys: null or [], propTranss: null or [], pandoraIds: null or [], heartInterval: 0 }
            && !_guards.Contains(buff.buffType) && !_scripts.Uses($"{buff.id}"))
            yield return (nameof(buff.id), $"it does nothing: it has neither {nameof(buff.attrPropertys)} nor {nameof(buff.limitAbilitiys)}");
        if (BuffsConfig.IsHalo(buff) && buff.radius <= 0 && buff.haloAddBuffs is { Length: > 0 })
            yield return (nameof(buff.radius), "without it the halo reaches nobody");
        bool lacksTwin = buff.probPvp == 0 && !says(nameof(buff.probPvp));
        if (lacksTwin && _givenInDuels.Contains(buff.id))
            yield return (nameof(buff.id), $"nobody gets it when heroes fight each other, though hits give it then: {nameof(buff.probPvp)} is missing");
        else if (lacksTwin && buff.durationPvp > 0)
            yield return (nameof(buff.durationPvp), $"nobody ever gets it when heroes fight each other: {nameof(buff.probPvp)} is missing");
        if (buff.cycleType == (int)BUFFCYCLE_TYPE.Time && !_timedBuffs.Contains(buff.id))
        {
            if (buff.prob != 0 && buff.duration <= 0)
                yield return (nameof(buff.duration), $"it is over at once: one that stays has the {nameof(buff.cycleType)} 1");
            if (buff.probPvp != 0 && buff.durationPvp <= 0)
                yield return (nameof(buff.durationPvp), "it is over at once when heroes fight each other");
        }
        if (_buffs[buff.buffType] == buff && _refusals[buff.buffType].ToList() is { Count: > 1 } beside)
            yield return (nameof(buff.buffType), $"nobody gets it who has a buff of type {string.Join(", ", beside)}: type {buff.buffType} {Unless}");
    }

    /// <summary>A hit gives the buffs of its numbers. Those that it lists itself are only loaded ahead.</summary>
    private IEnumerable<(string, string)> LostBuffs(BattleEffectConfig hit)
    {
        for (int i = 0; i < hit.buffIds?.Length; i++)
            if (_buffTypes.ContainsKey(hit.buffIds[i]) && !_buffsOfHits[hit.attrId].Any(buffs => buffs.Contains(hit.buffIds[i])))
                yield return ($"{nameof(hit.buffIds)}[{i}]",
                    $"nobody gets buff {hit.buffIds[i]}: it is missing in {nameof(hit.buffIds)} of the row {hit.attrId} of {nameof(BattleEffectAttrsConfig)}");
    }
}
