/*
 * Yields warnings about a hero's message, each with the path of its field. Check looks at the
 * level, the item percentage and the pets itself, then passes on what CheckCombos, CheckEquipment
 * and CheckItems find, in this order. Whether skills have timelines is left to the RowChecker. The
 * methods are lazy and run only as far as the caller enumerates; between calls the checker keeps
 * nothing but its lookups from the records.
 */
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Progression.Items;
using Frameward.Game.LevelFiles;
using Netprotocol;

namespace Frameward.ContentPipeline;

/// <summary>Checks hero files for invalid levels, pets, skills, equipment and items.</summary>
internal sealed class HeroFileChecker(RowChecker rowChecker, IReadOnlyCollection<object> records)
{
    /// <summary>
    /// The first row of an id counts, because ToDictionary would throw on a second.
    /// </summary>
    private readonly Dictionary<int, int> _equipTypesById = records.OfType<EquipConfig>().DistinctBy(piece => piece.id)
        .ToDictionary(piece => piece.id, piece => piece.equipType);

    /// <summary>The items that heroes can neither use in a battle nor spend to cast skills.</summary>
    private readonly HashSet<int> _unusableItemIds =
    [
        .. records.OfType<ItemConfig>().Where(item => !item.canUseInBattle).Select(item => item.id)
            .Except(records.OfType<BattleGlobalConfig>().SelectMany(constants => constants.skillCostItems ?? [])),
    ];

    public IEnumerable<(string Path, string Text)> Check(BattlePlayerInfo hero)
    {
        if (hero.RoleBaseInfo is { Level: <= 0 })
            yield return ("roleBaseInfo.level", "the level must be at least 1");
        if (hero.ItemConfig is { Percent: > 100 or < 0 })
            yield return ("itemConfig.percent", "it must be from 0 to 100");
        // A uid of 0 is not looked up, so a hero may go without either pet.
        foreach (var (field, uid) in ((string, ulong)[])[("mainPet", hero.MainPet), ("followPet", hero.FollowPet)])
            if (uid != 0 && !hero.Pets.Any(pet => pet.Uid == uid))
                yield return (field, $"there is no pet with the uid {uid}");
        foreach (var warning in CheckCombos(hero).Concat(CheckEquipment(hero)).Concat(CheckItems(hero)))
            yield return warning;
    }

    private IEnumerable<(string Path, string Text)> CheckCombos(BattlePlayerInfo hero)
    {
        for (int i = 0; i < hero.Combos.Count; i++)
        {
            var combo = hero.Combos[i];
            if (ParameterNamesAttribute.FindParameterValueError("slot", combo.SlotId) is { } text)
                yield return ($"combos[{i}].slotId", text);
            // Only earlier combos are compared: with the slots 0, 1 and 0, the warning is for
            // combos[2] alone.
            if (hero.Combos.Take(i).Any(other => other.SlotId == combo.SlotId))
                yield return ($"combos[{i}].slotId", $"slot {combo.SlotId} already has skills");
            // The path is handed over so that the warnings point to the entry in this hero.
            for (int j = 0; j < combo.SkillIds.Count; j++)
                foreach (var warning in rowChecker.CheckSkillHasTimeline($"combos[{i}].skillIds[{j}]", combo.SkillIds[j]))
                    yield return warning;
        }
    }

    private IEnumerable<(string Path, string Text)> CheckEquipment(BattlePlayerInfo hero)
    {
        var uids = new HashSet<ulong>();
        var types = new HashSet<int>();
        for (int i = 0; i < hero.Equips.Count; i++)
            if (hero.Equips[i].BaseInfo is { } piece)
            {
                // Add returns false for what is already in the set. The type of a piece with a
                // repeated uid is neither checked nor remembered, so a later piece of that type is
                // not reported because of it.
                if (!uids.Add(piece.Uid))
                    yield return ($"equips[{i}].baseInfo.uid", $"another piece of equipment has the uid {piece.Uid}");
                else if (_equipTypesById.TryGetValue(piece.ConfigId, out int type) && !types.Add(type))
                    yield return ($"equips[{i}].baseInfo.configId", $"the hero already wears equipment with the {nameof(EquipConfig.equipType)} {type}");
            }
    }

    /// <summary>
    /// Both lists pass the same test, and each path is made before they are joined, so that its
    /// index counts within its own list. Without an ItemConfig only CanUseItems is checked.
    /// </summary>
    private IEnumerable<(string Path, string Text)> CheckItems(BattlePlayerInfo hero) =>
        from item in hero.CanUseItems.Select((item, i) => (Path: $"canUseItems[{i}].id", item.Id))
            .Concat(hero.ItemConfig?.Items.Select((item, i) => (Path: $"itemConfig.items[{i}].key", Id: item.Key)) ?? [])
        where _unusableItemIds.Contains(item.Id)
        select (item.Path, $"item {item.Id} cannot be used in a battle without {nameof(ItemConfig.canUseInBattle)} in its row");
}
