using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.LevelFiles;
using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles;
using Frameward.Game.SkillFiles.DisplayElements;

namespace Frameward.Game.Packing;

/// <summary>Looks for monsters that do not suit their tree, their skills, their attributes or the waves that they come in.</summary>
internal sealed class MonsterChecker
{
    private readonly HashSet<int> _awaited, _followed; // monsters that have to fall before a phase is clean, or before the next wave comes
    private readonly Dictionary<int, int> _buffTypes; // by the id of a buff
    private readonly ILookup<int, MonsterConfig> _byAttributes;
    private readonly ContentIndex _content;
    private readonly HashSet<int> _fixedDamage; // numbers of hits that hurt whatever the attributes are
    private readonly Dictionary<int, BattleEffectConfig> _hits;
    private readonly HashSet<int> _ofHeroes; // attributes that jobs begin with
    private readonly HashSet<(int Present, int Added)> _rivals; // types of which only one works at a time
    private readonly HashSet<int> _scriptedBuffs;
    private readonly ScriptChecker _scripts;
    private readonly Dictionary<int, SkillConfig> _skills;
    private readonly HashSet<string> _skillsOfTrees; // what the monsters of each have, after a slash
    private readonly Dictionary<string, SkillActionDataBase> _timelines;
    private readonly TreeChecker _trees;
    private readonly HashSet<int> _weapons; // those that can be seen

    public MonsterChecker(IReadOnlyCollection<object> rows, ContentIndex content, ScriptChecker scripts, TreeChecker trees)
    {
        (_content, _scripts, _trees) = (content, scripts, trees);
        _awaited = MonstersOf(rows.OfType<LevelSceneDatabase>().Where(LevelChecker.AwaitsDeaths).SelectMany(SpawnsOf)
            .Where(spawn => !spawn.IgnoreMonsterClean).SelectMany(spawn => spawn.Waves));
        _followed = MonstersOf(rows.OfType<LevelSceneDatabase>().SelectMany(SpawnsOf).SelectMany(spawn => spawn.Waves.SkipLast(1))
            .Where(wave => wave.swapOp.conditionType == LevelSceneMonsterWaveSwapConditionType.WaveClean));
        _buffTypes = rows.OfType<BuffConfig>().DistinctBy(buff => buff.id).ToDictionary(buff => buff.id, buff => buff.buffType);
        _byAttributes = rows.OfType<MonsterConfig>().ToLookup(monster => monster.attrId);
        _fixedDamage = [.. from numbers in rows.OfType<BattleEffectAttrConfig>()
                           where numbers.acs?.Any(number => (BATTLE_EFFECT_ATTR_TYPE)RowChecker.KindOf(number)
                               is BATTLE_EFFECT_ATTR_TYPE.DamageFixedValue or BATTLE_EFFECT_ATTR_TYPE.TrueDamageRate or BATTLE_EFFECT_ATTR_TYPE.TrueFixDamage) == true
                           select numbers.id];
        _hits = rows.OfType<BattleEffectConfig>().DistinctBy(hit => hit.id).ToDictionary(hit => hit.id);
        _ofHeroes = [.. rows.OfType<JobConfig>().SelectMany(job => (int[])[job.jobAttrId, job.jobAttrIdPvp])];
        _rivals = [.. from present in rows.OfType<BuffStatusConfig>()
                      from status in present.statuss ?? []
                      where status is { value: (int)BUFF_ADDITION_STATUS.Normal, subValue: (int)BUFF_COEXIT_TYPE.CoexitOne }
                      select (present.id, status.type)];
        _scriptedBuffs = [.. rows.OfType<BuffConfig>().Where(BuffsConfig.HasScript).Select(buff => buff.id)];
        _skills = rows.OfType<SkillConfig>().DistinctBy(skill => skill.id).ToDictionary(skill => skill.id);
        _skillsOfTrees = [.. from monster in rows.OfType<MonsterConfig>() from skill in SkillsOf(monster) select $"{monster.aiMod}/{InitialOf(skill)}"];
        _timelines = rows.OfType<SkillActionDataBase>().DistinctBy(timeline => timeline.name ?? "").ToDictionary(timeline => timeline.name ?? "");
        _weapons = [.. rows.OfType<EquipConfig>().Where(piece => !string.IsNullOrEmpty(piece.modelResId)).Select(piece => piece.id)];

        static IEnumerable<LevelSceneMonsterDatabase> SpawnsOf(LevelSceneDatabase scene) => scene.Entitys.OfType<LevelSceneMonsterDatabase>();

        HashSet<int> MonstersOf(IEnumerable<LevelSceneMonsterWaveDatabase> waves)
        {
            HashSet<int> groups = [.. waves.SelectMany(wave => wave.Groups).Select(group => group.ID)];
            return [.. rows.OfType<MonsterGroupConfig>().Where(group => groups.Contains(group.id)).SelectMany(group => group.monsters ?? [])];
        }
    }

    public IEnumerable<(string Path, string Text)> Check(MonsterConfig monster, Func<string, bool> says) => [.. LostBornBuffs(monster.bornBuffs ?? []), .. LostFights(monster), .. LostMind(monster, says), .. LostLooks(monster)];

    /// <summary>Attributes that leave a unit without what its skills and its tree live on.</summary>
    public IEnumerable<(string Path, string Text)> Check(UnitAttrConfig attributes)
    {
        // Other attributes can add to these.
        bool isWhole = attributes is { baseStr: 0, baseSpr: 0, baseSou: 0, baseBon: 0 };
        if (attributes is { moveSpeedRate: 0, movingSpeedLevel: 0 } && _ofHeroes.Contains(attributes.id))
            yield return (nameof(attributes.moveSpeedRate), "heroes cannot walk without it");
        foreach (var monster in _byAttributes[attributes.id])
        {
            HashSet<int> kinds = [.. SkillsOf(monster).SelectMany(HitsOf).Where(hit => !_fixedDamage.Contains(hit.attrId)).Select(hit => hit.damageEffect?.atkType ?? 0)];
            if (isWhole && attributes is { phyAtk: 0, crackPhysicalAttack: 0 } && kinds.Contains((int)DAMAGE_TYPE.Physics))
                yield return (nameof(attributes.phyAtk), $"monster {monster.id} strikes by weapon, which counts for nothing without it");
            if (isWhole && attributes is { magicAtk: 0, crackMagicAttack: 0 } && kinds.Contains((int)DAMAGE_TYPE.Magic))
                yield return (nameof(attributes.magicAtk), $"monster {monster.id} strikes by magic, which counts for nothing without it");
            if (attributes is { moveSpeedRate: 0, movingSpeedLevel: 0 } && monster.walkSpeed > 0 && _trees.Walks(monster))
                yield return (nameof(attributes.moveSpeedRate), $"monster {monster.id} cannot walk without it");
        }
    }

    private static IEnumerable<int> SkillsOf(MonsterConfig monster) => [monster.attackSkillID, .. monster.skillIDs ?? []];

    private SkillActionDataBase? TimelineOf(int skill) => _skills.TryGetValue(skill, out var row) ? _timelines.GetValueOrDefault(row.skillActon ?? "") : null;

    private IEnumerable<BattleEffectConfig> HitsOf(int skill) =>
        TimelineOf(skill) is { } timeline ? TimelineChecker.HitsOf(timeline).Select(one => _hits.GetValueOrDefault(one.Hit)).OfType<BattleEffectConfig>() : [];

    private int InitialOf(int skill) => _skills.TryGetValue(skill, out var row) ? row.initialId : skill;

    private bool HasScript(MonsterConfig monster) => monster.bornBuffs?.Any(_scriptedBuffs.Contains) == true;

    private IEnumerable<(string, string)> LostBornBuffs(int[] buffs)
    {
        for (int i = 1; i < buffs.Length; i++)
            for (int j = 0; j < i; j++)
                if (_buffTypes.TryGetValue(buffs[i], out int added) && _buffTypes.TryGetValue(buffs[j], out int present) && _rivals.Contains((present, added)))
                    yield return ($"{nameof(MonsterConfig.bornBuffs)}[{i}]", $"buffs {buffs[j]} and {buffs[i]} do not work at the same time: their types are {present} and {added}");
    }

    private IEnumerable<(string, string)> LostFights(MonsterConfig monster)
    {
        if (_awaited.Contains(monster.id) && monster is { canBeAttack: false, camp: (int)UNIT_CAMP.Enemy } && !HasScript(monster)) // which may end it
            yield return (nameof(monster.canBeAttack), "its phase is never clean: nobody can attack it");
        else if (_followed.Contains(monster.id) && monster.camp == (int)UNIT_CAMP.Hero)
            yield return (nameof(monster.camp), "the next wave waits for its death: 0 is the camp of the heroes");
    }

    private IEnumerable<(string, string)> LostMind(MonsterConfig monster, Func<string, bool> says)
    {
        if (monster.type == (int)MONSTER_TYPE.Invisible) // scripts use it
            yield break;
        HashSet<int> skills = [.. SkillsOf(monster).Select(InitialOf)];
        // Several monsters can share a tree that asks for what only some of them have.
        bool isShared = _trees.SkillsOf(monster).Any(Has);
        if (_trees.Miss(monster, skill => Has(skill) || isShared && _skillsOfTrees.Contains($"{monster.aiMod}/{InitialOf(skill)}"), says) is { } missing)
            yield return missing;

        bool Has(int skill) => skills.Contains(InitialOf(skill)) || HasScript(monster) && _scripts.Uses($"{skill}", ScriptChecker.BattleScripts);
    }

    private IEnumerable<(string, string)> LostLooks(MonsterConfig monster)
    {
        if (monster.type == (int)MONSTER_TYPE.Invisible)
            yield break;
        if (_weapons.Contains(monster.weaponLocator) && Lacks(monster, AttachPoint.Bind_RWeapon))
            yield return (nameof(monster.weaponLocator), $"nobody sees its weapon: the figure {monster.resId} has no {AttachPoint.Bind_RWeapon} among its binds");
        if (WhatIsLost(monster, monster.attackSkillID) is { } text)
            yield return (nameof(monster.attackSkillID), text);
        for (int i = 0; i < monster.skillIDs?.Length; i++)
            if (WhatIsLost(monster, monster.skillIDs[i]) is { } other)
                yield return ($"{nameof(monster.skillIDs)}[{i}]", other);
    }

    /// <summary>What a skill plays that the clips or the figure of the monster do not have.</summary>
    private string? WhatIsLost(MonsterConfig monster, int skill)
    {
        foreach (var element in TimelineOf(skill)?.elementList ?? [])
            if (element is SkillActionAnimationItem { clipPath: not (null or "") and var family } clip && !family.Equals(monster.aniClipPath, StringComparison.OrdinalIgnoreCase)
                && _content.Miss($"{ResourceDefine.ANI}/{monster.aniClipPath}/{clip.res}", typeof(Clip)) == null)
                return $"the timeline {_skills[skill].skillActon} of skill {skill} plays {clip.res} of {family}, and the monster has one of {monster.aniClipPath}";
            else if (element is SkillActionEffectItem { attachType: AttachType.GameObj, attachPoint: not AttachPoint.Orign } effect && Lacks(monster, effect.attachPoint))
                return $"the timeline {_skills[skill].skillActon} of skill {skill} shows {effect.path} at {effect.attachPoint}, which the figure {monster.resId} does not have among its binds";
        return null;
    }

    private bool Lacks(MonsterConfig monster, AttachPoint place) =>
        _content.Miss($"{place}", ContentIndex.PlaceOn($"{ResourceDefine.MODEL_MONSTER}/{monster.resId}")) != null;
}
