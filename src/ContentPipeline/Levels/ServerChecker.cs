/*
 * Checks the ids in the JSON of heroes and set-ups against the content tables and returns each
 * problem with its JSON path. The tables of paths drive CheckIds, which picks tokens by JSONPath
 * and asks ContentIndex.Miss for a text, where null means that the id is known. CheckSetup adds
 * what paths alone cannot express: ids that are property names, and things whose table depends on
 * their type. A new id field that always names the same kinds needs only an entry in _hero or
 * _setup. The results are lazy, so the JSON must stay unchanged until they have been enumerated.
 */
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Config.Tables.Progression.Appearance;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Progression.Items;
using Frameward.Game.Config.Tables.Progression.Pets;
using Frameward.Game.Config.Tables.Progression.Ranks;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Newtonsoft.Json.Linq;

namespace Frameward.ContentPipeline;

/// <summary>Looks for ids in the files of the local server that no table has: their messages are not ours to mark.</summary>
internal static class ServerChecker
{
    /// <summary>What the ids of a hero's record name, by their path in it. Where a table has two keys, the second stands beside the first, after a slash.</summary>
    private static readonly (string Path, Type[] Kinds)[] _hero =
    [
        ("combos[*].skillIds[*]", [typeof(SkillConfig)]), ("skillList[*].configId", [typeof(SkillConfig)]), ("passiveSkills[*]", [typeof(SkillConfig)]),
        ("equips[*].baseInfo.configId", [typeof(EquipConfig)]), ("equips[*].baseInfo.strLevel", [typeof(EquipUpgradeConfig)]), ("equips[*].baseInfo.growthLevel", [typeof(EquipGrowthConfig)]),
        ("equips[*].engraveInfos[*].id/index", [typeof(ArtifactConfig)]), ("roleBaseInfo.equipOnSlots[*].jewelry", [typeof(ItemConfig)]), ("roleBaseInfo.equipOnSlots[*].enchanting", [typeof(ItemConfig)]),
        ("fashions[*].baseInfo.configId", [typeof(FashionConfig)]), ("roleBaseInfo.fashionOnSlots[*].list[*].badge", [typeof(FashionPosUpgradeConfig)]),
        ("pets[*].configID", [typeof(PetConfig)]), ("pets[*].configID/lv", [typeof(PetLevelConfig)]),
        ("canUseItems[*].id", [typeof(ItemConfig)]), ("itemConfig.items[*].key", [typeof(ItemConfig)]), ("inspireItems[*]", [typeof(ItemConfig)]), ("roleBaseInfo.runeInfo[*].configId", [typeof(ItemConfig)]),
        ("roleBaseInfo.titleConfigId", [typeof(TitleEquipConfig)]), ("roleBaseInfo.militaryRankLevel", [typeof(MilitaryRankConfig)]), ("peakLevel", [typeof(PeakLevelConfig)]),
        ("selfEnhances[*].id/level", [typeof(GuildEnhancedPConfig)]), ("guildEnhances[*].id/level", [typeof(GuildEnhancedGConfig)]),
        ("artifactData.artifactMarks[*].id/level", [typeof(ArtifactMarkLevelConfig)]), ("artifactData.artifactSlotDatas[*].itemId", [typeof(ItemConfig)]),
        ("heartSourceBattleInfo.attr[*].configId", [typeof(MysteryRandConfig)]), ("heartSourceBattleInfo.attrId[*]", [typeof(EquipAttrConfig)]),
        ("vorelInfo.partnerList[*].partnerId", [typeof(RoleLinkageConfig)]), ("vorelInfo.partnerList[*].soulLink[*].config", [typeof(SoulLinkConfig)]),
        ("extraBuffs[*]", [typeof(BuffConfig)]), ("battleRobotInfo.attrId", [typeof(UnitAttrConfig)]), ("battleRobotInfo.weaponId", [typeof(EquipConfig)]),
    ];

    /// <summary>The same of a set-up, which may describe rooms as a server does.</summary>
    private static readonly (string Path, Type[] Kinds)[] _setup =
    [
        ("levelInfo.buffList[*].buffId", [typeof(BuffConfig)]), ("levelInfo.roomInfos..initBuffList[*]", [typeof(BuffConfig)]),
        ("seats[*].robot", [typeof(UnitAttrConfig)]), ("levelInfo.roomInfos..configId", [typeof(MonsterConfig), typeof(DestructConfig), typeof(SceneRegionConfig)]),
    ];

    /// <summary>What the things that a set-up gives away are, by their type, a DROP_TYPE.</summary>
    private static readonly IReadOnlyDictionary<string, Type> _things = new Dictionary<string, Type>
    {
        ["1"] = typeof(ItemConfig),
        ["2"] = typeof(EquipConfig),
        ["3"] = typeof(CurrencyConfig),
        ["4"] = typeof(FashionConfig),
        ["8"] = typeof(BadgeConfig),
    };

    /// <summary>
    /// The paths in _hero start at the hero itself, so the token passed in must be the hero's own
    /// object and not a wrapper around it.
    /// </summary>
    public static IEnumerable<(string Path, string Text)> CheckHero(JToken hero, ContentIndex content) => CheckIds(hero, _hero, content);

    /// <summary>
    /// A path with a slash builds a key from two fields of the same object. The parent of the id is
    /// its property and the parent of that is the object, from which the second field is read:
    /// configID 12 with lv 3 gives "12/3", and without lv it gives "12/0". An id of 0 is skipped
    /// before the second field is read, so 0 counts as nothing chosen. A path that matches no token
    /// gives no finding. The reported path is that of the first field.
    /// </summary>
    private static IEnumerable<(string Path, string Text)> CheckIds(JToken source, (string Path, Type[] Kinds)[] places, ContentIndex content) =>
        from place in places
        let keys = place.Path.Split('/')
        from id in source.SelectTokens(keys[0])
        where id.ToString() != "0"
        let text = content.Miss(keys.Length == 1 ? id.ToString() : $"{id}/{id.Parent!.Parent![keys[1]] ?? 0}", place.Kinds)
        where text != null
        select (id.Path, text);

    /// <summary>
    /// Findings come in a fixed order: ids at known paths, then the names under greedRewards, then
    /// the things that are given away. Each group is worked out only when the caller gets to it.
    /// </summary>
    public static IEnumerable<(string Path, string Text)> CheckSetup(JToken setup, ContentIndex content)
    {
        foreach (var fault in CheckIds(setup, _setup, content))
            yield return fault;
        // The ids here are the property names of greedRewards, which SelectTokens cannot return as
        // values. If greedRewards is missing or is not an object, the loop is empty.
        foreach (var things in (setup["greedRewards"] as JObject)?.Properties() ?? [])
            if (content.Miss(things.Name, typeof(GreedWindingConfig)) is { } text)
                yield return (things.Path, text);
        // The branches are ordered, and each thing gets at most one finding. The type comes first
        // because it chooses the table for the id. If the id is not in that table, Otherwise is
        // asked about the other types, and its answer puts the finding on the type instead of the
        // id. Only then do the count and the piece matter: type 2 with id 50, count 1 and a
        // configId of 51 is reported at equipDetail. A missing configId differs from the id too,
        // so it gets there as well.
        foreach (string path in (string[])["drops.*[*]", "rewards[*]", "greedRewards.*[*]"])
            foreach (var thing in setup.SelectTokens(path).OfType<JObject>())
                if (!_things.TryGetValue($"{thing["type"]}", out var kind))
                    yield return ($"{thing.Path}.type", $"{(thing["type"] == null ? "a type belongs here" : $"there is no type {thing["type"]} of things")}: there are {string.Join(", ", _things.Keys)}");
                else if (content.Miss($"{thing["id"]}", kind) is { } text)
                    yield return content.Otherwise($"{thing["id"]}", kind, "type", _things.Select(one => (one.Key, one.Value))) is { } other ? ($"{thing.Path}.type", other) : ($"{thing.Path}.id", text);
                else if ($"{thing["count"]}" is "" or "0")
                    yield return ($"{thing.Path}.count", "without a count nobody gets any of it");
                else if (kind == typeof(EquipConfig) && thing["equipDetail"]?["baseInfo"]?["configId"] is var piece && $"{piece}" != $"{thing["id"]}")
                    yield return ($"{thing.Path}.equipDetail", piece == null ? "without the baseInfo of the piece nobody gets it" : $"it is the piece {piece}, but the id says {thing["id"]}");
    }
}
