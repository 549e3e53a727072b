/*
 * Reports monsters and attributes whose values work against each other, such as born buffs that
 * exclude one another or an attack value of 0 behind a weapon strike. The constructor turns the
 * rows into sets and lookups once, and the checks only read them, so rows added later are not
 * seen. Check for a monster runs LostBornBuffs, LostFights and LostMind at once and collects their
 * findings. Check for attributes is lazy and goes the other way, from the attributes to the
 * monsters that use them. Skills lead to hits through SkillsOf, TimelineOf and HitsOf.
 */
using Frameward.Game.Battle.Buffs.Kinds;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.LevelFiles;
using Frameward.Game.SkillFiles;

namespace Frameward.ContentPipeline;

/// <summary>Looks for monsters that do not suit their tree, their skills, their attributes or the waves that they come in.</summary>
internal sealed class MonsterChecker
{
    private readonly HashSet<int> _awaited, _followed; // monsters that have to fall before a phase is clean, or before the next wave comes
    private readonly Dictionary<int, BuffConfig> _buffs;
    private readonly ILookup<int, MonsterConfig> _byAttributes;
    private readonly HashSet<int> _fixedDamage; // numbers of hits that hurt whatever the attributes are
    private readonly Dictionary<int, BattleEffectConfig> _hits;
    private readonly HashSet<int> _ofHeroes; // attributes that jobs begin with
    private readonly Dictionary<int, BuffStatusConfig> _meetings; // by the type of the buff that is there
    private readonly HashSet<int> _scriptedBuffs;
    private readonly ScriptChecker _scripts;
    private readonly Dictionary<int, SkillConfig> _skills;
    private readonly HashSet<string> _skillsOfTrees; // what the monsters of each have, after a slash
    private readonly Dictionary<string, SkillActionDataBase> _timelines;
    private readonly TreeChecker _trees;

    public MonsterChecker(IReadOnlyCollection<object> rows, ScriptChecker scripts, TreeChecker trees)
    {
        (_scripts, _trees) = (scripts, trees);
        // Only scenes that pass AwaitsDeaths count here, and spawns with IgnoreMonsterClean are
        // left out because no phase waits for them.
        _awaited = MonstersOf(rows.OfType<LevelSceneDatabase>().Where(LevelChecker.AwaitsDeaths).SelectMany(SpawnsOf)
            .Where(spawn => !spawn.IgnoreMonsterClean).SelectMany(spawn => spawn.Waves));
        // Nothing follows the last wave of a spawn, so it is dropped: of three waves the first two
        // count, and a single wave adds none.
        _followed = MonstersOf(rows.OfType<LevelSceneDatabase>().SelectMany(SpawnsOf).SelectMany(spawn => spawn.Waves.SkipLast(1))
            .Where(wave => wave.swapOp.conditionType == LevelSceneMonsterWaveSwapConditionType.WaveClean));
        // The first row of an id wins. Without DistinctBy, a duplicate id would make ToDictionary
        // throw and stop all checks; the other dictionaries here follow the same rule.
        _buffs = rows.OfType<BuffConfig>().DistinctBy(buff => buff.id).ToDictionary(buff => buff.id);
        _byAttributes = rows.OfType<MonsterConfig>().ToLookup(monster => monster.attrId);
        // One matching number is enough to put the whole row in the set. Rows without acs stay
        // out.
        _fixedDamage = [.. from numbers in rows.OfType<BattleEffectAttrConfig>()
                           where numbers.acs?.Any(number => (BATTLE_EFFECT_ATTR_TYPE)RowChecker.KindOf(number)
                               is BATTLE_EFFECT_ATTR_TYPE.DamageFixedValue or BATTLE_EFFECT_ATTR_TYPE.TrueDamageRate or BATTLE_EFFECT_ATTR_TYPE.TrueFixDamage) == true
                           select numbers.id];
        _hits = rows.OfType<BattleEffectConfig>().DistinctBy(hit => hit.id).ToDictionary(hit => hit.id);
        _ofHeroes = [.. rows.OfType<JobConfig>().SelectMany(job => (int[])[job.jobAttrId, job.jobAttrIdPvp])];
        _meetings = rows.OfType<BuffStatusConfig>().DistinctBy(present => present.id).ToDictionary(present => present.id);
        _scriptedBuffs = [.. rows.OfType<BuffConfig>().Where(BuffsConfig.HasScript).Select(buff => buff.id)];
        _skills = rows.OfType<SkillConfig>().DistinctBy(skill => skill.id).ToDictionary(skill => skill.id);
        // InitialOf reads _skills, so this line must come after the one that fills it. The keys
        // have the form aiMod/initialId, and LostMind builds the same form.
        _skillsOfTrees = [.. from monster in rows.OfType<MonsterConfig>() from skill in SkillsOf(monster) select $"{monster.aiMod}/{InitialOf(skill)}"];
        _timelines = rows.OfType<SkillActionDataBase>().DistinctBy(timeline => timeline.name ?? "").ToDictionary(timeline => timeline.name ?? "");

        static IEnumerable<LevelSceneMonsterDatabase> SpawnsOf(LevelSceneDatabase scene) => scene.Entitys.OfType<LevelSceneMonsterDatabase>();

        // Waves name groups and groups name monsters, so the ids are resolved in two steps. A
        // group without a row adds no monsters.
        HashSet<int> MonstersOf(IEnumerable<LevelSceneMonsterWaveDatabase> waves)
        {
            HashSet<int> groups = [.. waves.SelectMany(wave => wave.Groups).Select(group => group.ID)];
            return [.. rows.OfType<MonsterGroupConfig>().Where(group => groups.Contains(group.id)).SelectMany(group => group.monsters ?? [])];
        }
    }

    public IEnumerable<(string Path, string Text)> Check(MonsterConfig monster, Func<string, bool> says) => [.. LostBornBuffs(monster.bornBuffs ?? []), .. LostFights(monster), .. LostMind(monster, says)];

    /// <summary>Attributes that leave a unit without what its skills and its tree live on.</summary>
    public IEnumerable<(string Path, string Text)> Check(UnitAttrConfig attributes)
    {
        // Other attributes can add to these.
        bool isWhole = attributes is { baseStr: 0, baseSpr: 0, baseSou: 0, baseBon: 0 };
        // Either speed value is enough to pass. This check does not depend on the monsters below,
        // so it also covers attributes that only jobs use.
        if (attributes is { moveSpeedRate: 0, movingSpeedLevel: 0 } && _ofHeroes.Contains(attributes.id))
            yield return (nameof(attributes.moveSpeedRate), "heroes cannot walk without it");
        // Each monster that shares these attributes can add its own findings; attributes that no
        // monster uses add none.
        foreach (var monster in _byAttributes[attributes.id])
        {
            // Hits with fixed damage are left out, as they hurt even with an attack value of 0. A
            // hit without a damageEffect counts as kind 0.
            HashSet<int> kinds = [.. SkillsOf(monster).SelectMany(HitsOf).Where(hit => !_fixedDamage.Contains(hit.attrId)).Select(hit => hit.damageEffect?.atkType ?? 0)];
            // If any of the four base values is not 0, isWhole is false and neither attack value
            // is reported.
            if (isWhole && attributes is { phyAtk: 0, crackPhysicalAttack: 0 } && kinds.Contains((int)DAMAGE_TYPE.Physics))
                yield return (nameof(attributes.phyAtk), $"monster {monster.id} strikes by weapon, which counts for nothing without it");
            if (isWhole && attributes is { magicAtk: 0, crackMagicAttack: 0 } && kinds.Contains((int)DAMAGE_TYPE.Magic))
                yield return (nameof(attributes.magicAtk), $"monster {monster.id} strikes by magic, which counts for nothing without it");
            // The monster must have a walkSpeed and a tree that walks; otherwise a speed of 0
            // costs it nothing.
            if (attributes is { moveSpeedRate: 0, movingSpeedLevel: 0 } && monster.walkSpeed > 0 && _trees.Walks(monster))
                yield return (nameof(attributes.moveSpeedRate), $"monster {monster.id} cannot walk without it");
        }
    }

    private static IEnumerable<int> SkillsOf(MonsterConfig monster) => [monster.attackSkillID, .. monster.skillIDs ?? []];

    /// <summary>
    /// Gives null if the skill or its timeline is unknown, which HitsOf turns into an empty list.
    /// </summary>
    private SkillActionDataBase? TimelineOf(int skill) => _skills.TryGetValue(skill, out var row) ? _timelines.GetValueOrDefault(row.skillActon ?? "") : null;

    private IEnumerable<BattleEffectConfig> HitsOf(int skill) =>
        TimelineOf(skill) is { } timeline ? TimelineChecker.HitsOf(timeline).Select(one => _hits.GetValueOrDefault(one.Hit)).OfType<BattleEffectConfig>() : [];

    /// <summary>
    /// Skills with the same initialId count as one: 1203 with the initialId 1201 gives 1201. An
    /// unknown skill stands for itself, so that it can still be compared.
    /// </summary>
    private int InitialOf(int skill) => _skills.TryGetValue(skill, out var row) ? row.initialId : skill;

    private bool HasScript(MonsterConfig monster) => monster.bornBuffs?.Any(_scriptedBuffs.Contains) == true;

    private IEnumerable<(string, string)> LostBornBuffs(int[] buffs)
    {
        // Each pair is tested once, with the earlier buff as present and the later one as added:
        // three buffs give the pairs 0-1, 0-2 and 1-2. The finding is placed on the later buff,
        // and ids without a row are skipped.
        for (int i = 1; i < buffs.Length; i++)
            for (int j = 0; j < i; j++)
                if (_buffs.TryGetValue(buffs[i], out var added) && _buffs.TryGetValue(buffs[j], out var present) && WhyAlone(present, added) is { } reason)
                    yield return ($"{nameof(MonsterConfig.bornBuffs)}[{i}]", $"buffs {buffs[j]} and {buffs[i]} do not work at the same time: {reason}");
    }

    /// <summary>Why one of two buffs does not work while the other does, and what would mend it; null when they get on.</summary>
    private string? WhyAlone(BuffConfig present, BuffConfig added)
    {
        bool isSameType = present.buffType == added.buffType, isSame = isSameType && present.subType == added.subType;
        // The entry is looked up from the present buff to the added one, and this direction
        // matters. Under CoexitOne, an enableValue of 0 in the entry limits the conflict to buffs
        // of the same type and subType, and then only if the added buff has an enableValue; any
        // other value makes the types themselves collide. Under Overlay, only an added buff with
        // pandoraIds loses something, and the same buff listed twice is not reported. Without an
        // entry there is no conflict.
        return Meeting(present.buffType, added.buffType) switch
        {
            { value: (int)BUFF_ADDITION_STATUS.Normal, subValue: (int)BUFF_COEXIT_TYPE.CoexitOne, enableValue: var winner } =>
                winner == 0 ? isSame && added.enableValue != 0 ? Twins(present) : null
                : isSameType ? OnlyOne(present) : $"their types are {present.buffType} and {added.buffType}",
            // It becomes a layer of the other, and its scripts never begin.
            { value: (int)BUFF_ADDITION_STATUS.Overlay } when isSameType && present != added && added.pandoraIds is { Length: > 0 } && BuffKind.Of((BUFF_TYPE)added.buffType) is var kind && kind.Has(BuffRules.Stacks) =>
                kind.Has(BuffRules.StacksAcrossSubTypes) ? OnlyOne(present) : isSame ? Twins(present) : null,
            _ => null,
        };
    }

    private string OnlyOne(BuffConfig buff) => $"of the type {buff.buffType} only one does, whatever its {nameof(buff.subType)}{Neighbour(buff.buffType)}";

    private static string Twins(BuffConfig buff) => $"both have the type {buff.buffType} and the {nameof(buff.subType)} {buff.subType}; another {nameof(buff.subType)} mends it";

    /// <summary>A type for all purposes that works beside another.</summary>
    private string Neighbour(int type) =>
        _meetings.Keys.Where(other => other is >= (int)BUFF_TYPE.EquipMinBuff and <= (int)BUFF_TYPE.EquipMaxBuff && GetOn(type, other) && GetOn(other, type)).Order().ToList() is [var first, ..]
            ? $"; one of the type {first} works beside it" : "";

    /// <summary>
    /// A pair without an entry does not count as getting on, so Neighbour suggests only types that
    /// the table explicitly allows, and it asks in both directions.
    /// </summary>
    private bool GetOn(int present, int added) => Meeting(present, added) is { value: (int)BUFF_ADDITION_STATUS.Normal, subValue: not (int)BUFF_COEXIT_TYPE.CoexitOne };

    /// <summary>
    /// If a row lists the same type more than once, the last entry wins. A missing row or list
    /// gives null.
    /// </summary>
    private BuffStatusConfig.Status? Meeting(int present, int added) => Array.FindLast(_meetings.GetValueOrDefault(present)?.statuss ?? [], status => status?.type == added);

    private IEnumerable<(string, string)> LostFights(MonsterConfig monster)
    {
        // A monster counts as stuck here only if it is an enemy and has no scripted born buff. The
        // second test is for the camp of the heroes, so a monster gets at most one of the two
        // findings.
        if (_awaited.Contains(monster.id) && monster is { canBeAttack: false, camp: (int)UNIT_CAMP.Enemy } && !HasScript(monster)) // which may end it
            yield return (nameof(monster.canBeAttack), "its phase is never clean: nobody can attack it");
        else if (_followed.Contains(monster.id) && monster.camp == (int)UNIT_CAMP.Hero)
            yield return (nameof(monster.camp), "the next wave waits for its death: 0 is the camp of the heroes");
    }

    private IEnumerable<(string, string)> LostMind(MonsterConfig monster, Func<string, bool> says)
    {
        if (monster.type == (int)MONSTER_TYPE.Invisible) // scripts use it
            yield break;
        // Reducing the skills to their initial ids lets a tree ask for any skill with the same
        // initialId.
        HashSet<int> skills = [.. SkillsOf(monster).Select(InitialOf)];
        // Several monsters can share a tree that asks for what only some of them have.
        bool isShared = _trees.SkillsOf(monster).Any(Has);
        // Sharing is granted only to a monster that has at least one skill of the tree. If a tree
        // asks for 10 and 20, a monster with 10 passes for 20 when another monster with the same
        // aiMod has it; a monster with neither gets no such allowance.
        if (_trees.Miss(monster, skill => Has(skill) || isShared && _skillsOfTrees.Contains($"{monster.aiMod}/{InitialOf(skill)}"), says) is { } missing)
            yield return missing;

        // A monster with a scripted born buff also has the skills that the battle scripts use,
        // even if its own row does not list them.
        bool Has(int skill) => skills.Contains(InitialOf(skill)) || HasScript(monster) && _scripts.Uses($"{skill}", ScriptChecker.BattleScripts);
    }
}
