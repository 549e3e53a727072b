/*
 * Compares a hero's message with the config records and yields each finding as the path of a field
 * and a sentence about it. The lookups are filled from the records once, when the checker is
 * created, and the hero is only read. Check goes through the hero and leaves the harder questions
 * about skills to WhyStrange, Unlearned and Unreachable, which trace a skill back to its initialId
 * before they look it up. The last two also ask the scripts, since these can account for a skill
 * or a slot that would otherwise be reported. Check is an iterator, so the work is done while the
 * caller enumerates.
 */
using System.Reflection;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Progression.Items;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.LevelFiles;
using Netprotocol;

namespace Frameward.ContentPipeline;

/// <summary>Looks for what a hero's record holds and the hero cannot use.</summary>
internal sealed class HeroChecker(ScriptChecker scripts, IReadOnlyCollection<object> records)
{
    /// <summary>
    /// ToDictionary throws on a repeated key, so DistinctBy keeps the first row of an id.
    /// </summary>
    private readonly Dictionary<int, int> _kinds = records.OfType<EquipConfig>().DistinctBy(piece => piece.id).ToDictionary(piece => piece.id, piece => piece.equipType);
    /// <summary>
    /// Skills of type 0 have no entry, so Unreachable passes over them.
    /// </summary>
    private readonly Dictionary<int, int> _places = records.OfType<SkillConfig>().Where(skill => skill.skillHotkeyType != 0).DistinctBy(skill => skill.id)
        .ToDictionary(skill => skill.id, skill => skill.skillHotkeyType);

    /// <summary>The slots that buttons cast, by the SKILL_SLOT of the skills that they are made for.</summary>
    private readonly Dictionary<int, int> _buttons = typeof(SKILL_SLOT).GetFields().Where(place => place.IsDefined(typeof(ButtonAttribute)))
        .ToDictionary(place => (int)place.GetRawConstantValue()!, place => place.GetCustomAttribute<ButtonAttribute>()!.Slot);
    private readonly Dictionary<int, int> _initials = records.OfType<SkillConfig>().DistinctBy(skill => skill.id).ToDictionary(skill => skill.id, skill => skill.initialId);
    /// <summary>
    /// An item without a row is not in this set and is therefore not reported.
    /// </summary>
    private readonly HashSet<int> _unusable =
    [
        .. records.OfType<ItemConfig>().Where(item => !item.canUseInBattle).Select(item => item.id)
            .Except(records.OfType<BattleGlobalConfig>().SelectMany(constants => constants.skillCostItems ?? [])), // skills use these up
    ];
    private readonly HashSet<(int Job, int Skill)> _jobSkills = [.. records.OfType<JobSkillConfig>().Select(skill => (skill.jobId, skill.skillId))];

    public IEnumerable<(string Path, string Text)> Check(BattlePlayerInfo hero)
    {
        // Without base info the job counts as 0, and the skills are still compared.
        int job = hero.RoleBaseInfo?.JobId ?? 0;
        if (hero.RoleBaseInfo is { Level: <= 0 })
            yield return ("roleBaseInfo.level", "levels begin with 1");
        for (int i = 0; i < hero.Combos.Count; i++)
        {
            if (TakesAttribute.Fault("slot", hero.Combos[i].SlotId) is { } fault)
                yield return ($"combos[{i}].slotId", fault);
            for (int j = 0; j < hero.Combos[i].SkillIds.Count; j++)
                if (WhyStrange(hero.Combos[i].SkillIds[j], job) is { } strange)
                    yield return ($"combos[{i}].skillIds[{j}]", strange);
        }
        // The rule is the same as for the combos, so a skill of another job that stands in both is
        // reported at both places.
        for (int i = 0; i < hero.SkillList.Count; i++)
            if (WhyStrange(hero.SkillList[i].ConfigId, job) is { } strange)
                yield return ($"skillList[{i}].configId", strange);
        // A missing skill has no entry to point to, so the path is that of the whole list.
        foreach (int id in Unlearned(hero))
            yield return ("skillList", $"skill {id} is missing here, though it lies on a slot");
        foreach (var fault in Unreachable(hero))
            yield return fault;
        // A hero without combos is let pass. Otherwise one combo on slot 0 is enough, even if it
        // holds no skills.
        if (hero.Combos.Count > 0 && !hero.Combos.Any(combo => combo.SlotId == 0))
            yield return ("combos", "the hero cannot strike: no attack lies on slot 0");

        if (hero.ItemConfig is { Percent: > 100 or < 0 })
            yield return ("itemConfig.percent", "it is a share of the health in per cent");
        // The entries are numbered before the lists are joined, so each index fits its own list.
        foreach (var (path, item) in hero.CanUseItems.Select((item, i) => ($"canUseItems[{i}].id", item.Id)).Concat(hero.ItemConfig?.Items.Select((item, i) => ($"itemConfig.items[{i}].key", item.Key)) ?? []))
            if (_unusable.Contains(item))
                yield return (path, $"nobody can use item {item} in a battle: {nameof(ItemConfig.canUseInBattle)} is missing in its row");

        // Each piece is compared only with those before it, so the first of two equal ones is not
        // reported. A repeated uid hides a repeated type, because the type is looked at only in
        // the else branch.
        for (int i = 0; i < hero.Equips.Count; i++)
            if (hero.Equips[i].BaseInfo is { } piece && hero.Equips.Take(i).Any(other => other.BaseInfo?.Uid == piece.Uid))
                yield return ($"equips[{i}].baseInfo.uid", "another piece has this uid");
            else if (_kinds.TryGetValue(hero.Equips[i].BaseInfo?.ConfigId ?? 0, out int kind)
                && hero.Equips.Take(i).Any(other => _kinds.TryGetValue(other.BaseInfo?.ConfigId ?? 0, out int worn) && worn == kind))
                yield return ($"equips[{i}].baseInfo.configId", $"the hero wears a piece of the {nameof(EquipConfig.equipType)} {kind} already");
        foreach (var (field, uid) in ((string, ulong)[])[("mainPet", hero.MainPet), ("followPet", hero.FollowPet)])
            if (uid != 0 && !hero.Pets.Any(pet => pet.Uid == uid))
                yield return (field, $"none of the pets has the uid {uid}");
    }

    /// <summary>
    /// A skill that is listed for no job is not strange, nor is one without a row. With rows for
    /// job 1 and skill 100 and for job 2 and skill 200, a skill 201 whose initialId is 200 is
    /// reported for job 1.
    /// </summary>
    private string? WhyStrange(int id, int job) =>
        _initials.TryGetValue(id, out int skill) && !_jobSkills.Contains((job, skill)) && _jobSkills.Any(known => known.Skill == skill)
            ? $"{id} is another job's: {nameof(JobSkillsConfig)} has no {skill} for the job {job}" : null;

    /// <summary>
    /// Skills on slots that the hero has not learned. Whoever lists none has learned all, and what follows in a chain need not be listed either.
    /// Some are lent by a buff: these are made for that, or its script names them.
    /// </summary>
    private HashSet<int> Unlearned(BattlePlayerInfo hero)
    {
        HashSet<int> learned = [.. hero.SkillList.Select(skill => InitialOf(skill.ConfigId))], missing = [];
        // One learned skill behind the first place of a combo shows that this hero lists chains
        // too. Then the skills at all places of all combos must be learned, otherwise only the
        // first of each combo.
        bool listsChains = hero.Combos.Any(combo => combo.SkillIds.Skip(1).Any(IsLearned));
        foreach (var combo in hero.Combos)
            missing.UnionWith(combo.SkillIds.Take(listsChains ? int.MaxValue : 1).Where(id => learned.Count > 0 && _initials.ContainsKey(id) && !IsLearned(id) && !IsLent(id)));
        return missing;

        bool IsLearned(int id) => learned.Contains(InitialOf(id));

        // Scripts may name the skill itself or the one that its chain begins with, so both ids are
        // looked for.
        bool IsLent(int id) => _places.GetValueOrDefault(InitialOf(id)) is >= (int)SKILL_SLOT.Buff1 and <= (int)SKILL_SLOT.Buff3
            || scripts.Uses($"{InitialOf(id)}", ScriptChecker.BattleScripts) || scripts.Uses($"{id}", ScriptChecker.BattleScripts);
    }

    /// <summary>
    /// A skill without a row stands for itself.
    /// </summary>
    private int InitialOf(int skill) => _initials.GetValueOrDefault(skill, skill);

    /// <summary>Skills on a slot without a button, while the button that they are made for has nothing. Others cast themselves, or a view has a button of its own for the slot.</summary>
    private IEnumerable<(string Path, string Text)> Unreachable(BattlePlayerInfo hero)
    {
        // Only the first skill of a combo counts, and an empty combo does not match the pattern.
        // Say a skill on slot 9 is made for place 5, whose button casts slot 2: it is reported if
        // no button and no script casts 9 and no combo lies on 2 or 5.
        for (int i = 0; i < hero.Combos.Count; i++)
            if (hero.Combos[i] is { SkillIds: [var id, ..], SlotId: var slot } && _initials.TryGetValue(id, out int initial) && _places.TryGetValue(initial, out int place)
                && !_buttons.ContainsValue(slot) && !scripts.Casts(slot) && _buttons.TryGetValue(place, out int own) && !hero.Combos.Any(combo => combo.SlotId == own || combo.SlotId == place))
                yield return ($"combos[{i}].slotId", $"slot {slot} has no button: the one for skill {id} casts slot {own}");
    }
}
