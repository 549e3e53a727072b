using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.LevelFiles;
using Frameward.Game.SkillFiles;
using Frameward.Game.SkillFiles.CombatElements;
using Netprotocol;

namespace Frameward.Game.Packing;

/// <summary>Looks for rows that are sound by themselves and yet do nothing, or not what they say.</summary>
internal sealed class RowChecker
{
    private const string Unless = $"has no entry there in {nameof(BuffStatussConfig)}";

    private readonly HashSet<int> _awaited, _followed; // monsters that have to fall before a phase is clean, or before the next wave comes
    private readonly ILookup<int, int[]> _buffsOfHits;
    private readonly Dictionary<int, BuffConfig> _buffs; // by their type, one of each
    private readonly Dictionary<int, int> _buffTypes; // by the id of a buff
    private readonly HashSet<(int Present, int Added)> _rivals; // types of which only one works at a time

    // What heroes use against each other, if the game lets them: skills, the numbers of their hits, and buffs
    private readonly HashSet<int> _duelSkills = [], _duelHits, _duelBuffs;

    private readonly ILookup<int, int> _refusals; // by the type that is refused, the types beside which it is
    private readonly Dictionary<int, SkillConfig> _skills;
    private readonly HashSet<int> _timedBuffs; // those that a timeline gives for a time of its own
    private readonly HashSet<int> _scriptedBuffs;
    private readonly ScriptChecker _scripts;

    public RowChecker(IReadOnlyCollection<object> rows, ScriptChecker scripts)
    {
        _scripts = scripts;
        _awaited = MonstersOf(rows.OfType<LevelSceneDatabase>().Where(LevelChecker.AwaitsDeaths).SelectMany(SpawnsOf)
            .Where(spawn => !spawn.IgnoreMonsterClean).SelectMany(spawn => spawn.Waves));
        _followed = MonstersOf(rows.OfType<LevelSceneDatabase>().SelectMany(SpawnsOf).SelectMany(spawn => spawn.Waves.SkipLast(1))
            .Where(wave => wave.swapOp.conditionType == LevelSceneMonsterWaveSwapConditionType.WaveClean));
        _scriptedBuffs = [.. rows.OfType<BuffConfig>().Where(BuffsConfig.HasScript).Select(buff => buff.id)];
        _buffsOfHits = rows.OfType<BattleEffectAttrConfig>().ToLookup(row => row.id, row => row.buffIds ?? []);
        _buffTypes = rows.OfType<BuffConfig>().DistinctBy(buff => buff.id).ToDictionary(buff => buff.id, buff => buff.buffType);
        _rivals = [.. from present in rows.OfType<BuffStatusConfig>()
                      from status in present.statuss ?? []
                      where status is { value: (int)BUFF_ADDITION_STATUS.Normal, subValue: (int)BUFF_COEXIT_TYPE.CoexitOne }
                      select (present.id, status.type)];
        _buffs = rows.OfType<BuffConfig>().DistinctBy(buff => buff.buffType).ToDictionary(buff => buff.buffType);
        if (rows.OfType<LevelConfig>().Any(level => level.battleType == (int)BATTLE_TYPE.PVP))
            _duelSkills = [.. rows.OfType<JobSkillConfig>().Select(skill => skill.skillId)];
        _duelHits = [.. rows.OfType<BattleEffectConfig>().Where(hit => _duelSkills.Contains(hit.skillID)).Select(hit => hit.attrId)];
        _duelBuffs = [.. rows.OfType<BuffConfig>().Where(buff => buff.probPvp != 0).Select(buff => buff.id)];
        _refusals = rows.OfType<BuffStatusConfig>().Where(present => _buffs.ContainsKey(present.id))
            .SelectMany(present => _buffs.Keys.Except((present.statuss ?? []).Select(status => status?.type ?? 0)).Select(type => (type, present.id)))
            .ToLookup(pair => pair.type, pair => pair.id);
        _skills = rows.OfType<SkillConfig>().DistinctBy(skill => skill.id).ToDictionary(skill => skill.id);
        var timelines = rows.OfType<SkillActionDataBase>().ToList();
        _timedBuffs =
        [
            .. timelines.Where(timeline => timeline.startBuffTime > 0).Select(timeline => timeline.startBuffId),
            .. timelines.SelectMany(timeline => timeline.elementList).OfType<SkillActionBuffItem>().Where(item => item is { isCustomTime: true, buffTime: > 0 }).Select(item => item.effectID),
        ];

        static IEnumerable<LevelSceneMonsterDatabase> SpawnsOf(LevelSceneDatabase scene) => scene.Entitys.OfType<LevelSceneMonsterDatabase>();

        HashSet<int> MonstersOf(IEnumerable<LevelSceneMonsterWaveDatabase> waves)
        {
            HashSet<int> groups = [.. waves.SelectMany(wave => wave.Groups).Select(group => group.ID)];
            return [.. rows.OfType<MonsterGroupConfig>().Where(group => groups.Contains(group.id)).SelectMany(group => group.monsters ?? [])];
        }
    }

    public IEnumerable<(string Path, string Text)> Check(object row) => row switch
    {
        BattleEffectConfig hit => LostBuffs(hit),
        BattleEffectAttrConfig numbers => LostTwins(numbers),
        BuffConfig buff => LostBuff(buff),
        MonsterConfig monster => [.. LostBornBuffs(monster.bornBuffs ?? []), .. LostSkills(monster), .. LostFights(monster)],
        BattlePlayerInfo hero => LostSkills(hero),
        BuffStatusConfig present when _refusals.Where(types => types.Count() == 1 && types.Contains(present.id)).Select(types => types.Key).ToList() is { Count: > 0 } refused =>
            [(nameof(present.statuss), $"whoever has a buff of type {present.id} gets none of type {string.Join(", ", refused)}, which {Unless}")],
        SkillConfig { initialId: not 0 } skill when skill.id != skill.initialId + skill.level =>
            [(nameof(skill.id), $"{skill.initialId + skill.level} belongs here, {nameof(skill.initialId)} plus {nameof(skill.level)}")],
        SkillConfig { skillActon: not (null or ""), skillActonPvp: null or "" } skill when _duelSkills.Contains(skill.initialId) =>
            [(nameof(skill.id), $"heroes cannot use it against each other: {nameof(skill.skillActonPvp)} is missing")],
        LevelConfig { limitTime: > 0, showTime: 0 } => [(nameof(LevelConfig.limitTime), $"it counts only with {nameof(LevelConfig.showTime)}")],
        _ => [],
    };

    private IEnumerable<(string, string)> LostTwins(BattleEffectAttrConfig numbers)
    {
        if (numbers.acs?.Length > 0 && numbers.acPvps == null && _duelHits.Contains(numbers.id))
            yield return (nameof(numbers.acs), $"the hit has no numbers when heroes fight each other: {nameof(numbers.acPvps)} is missing");
        for (int i = 0; i < numbers.buffIdPvps?.Length; i++)
            if (_buffTypes.ContainsKey(numbers.buffIdPvps[i]) && !_duelBuffs.Contains(numbers.buffIdPvps[i]))
                yield return ($"{nameof(numbers.buffIdPvps)}[{i}]", $"nobody gets buff {numbers.buffIdPvps[i]}: it has no {nameof(BuffConfig.probPvp)}");
    }

    private IEnumerable<(string, string)> LostBornBuffs(int[] buffs)
    {
        for (int i = 1; i < buffs.Length; i++)
            for (int j = 0; j < i; j++)
                if (_buffTypes.TryGetValue(buffs[i], out int added) && _buffTypes.TryGetValue(buffs[j], out int present) && _rivals.Contains((present, added)))
                    yield return ($"{nameof(MonsterConfig.bornBuffs)}[{i}]", $"buffs {buffs[j]} and {buffs[i]} do not work at the same time: their types are {present} and {added}");
    }

    private IEnumerable<(string, string)> LostFights(MonsterConfig monster)
    {
        bool hasScript = monster.bornBuffs?.Any(_scriptedBuffs.Contains) == true; // which may end it
        if (_awaited.Contains(monster.id) && monster is { canBeAttack: false, camp: (int)UNIT_CAMP.Enemy } && !hasScript)
            yield return (nameof(monster.canBeAttack), "its phase is never clean: nobody can attack it");
        else if (_followed.Contains(monster.id) && monster.camp == (int)UNIT_CAMP.Hero)
            yield return (nameof(monster.camp), "the next wave waits for its death: 0 is the camp of the heroes");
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

    private IEnumerable<(string, string)> LostBuff(BuffConfig buff)
    {
        if (buff.prob == 0 && (buff.probPvp == 0 || buff.duration > 0))
            yield return (nameof(buff.prob), "nobody ever gets it: 1000 is always, 0 never");
        if (buff.probPvp == 0 && buff.durationPvp > 0)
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
