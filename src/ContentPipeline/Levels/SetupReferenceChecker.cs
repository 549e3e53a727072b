/*
 * Finds broken references in hero files and battle setups and returns them as pairs of a JSON path
 * and a text. Two tables of JSONPath expressions feed CheckIds, which resolves each id through
 * ContentIndex.FindReferenceError; a null from there means no error. CheckBattleSetup also checks
 * property names that are ids, and passes each reward to FindRewardError, which picks the table by
 * the reward's type. The public methods evaluate lazily, so nothing is looked up until the caller
 * enumerates, and enumerating twice repeats the work.
 */
using Frameward.Game.Battle.Levels;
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

/// <summary>
/// Checks the ids in hero files and battle setups. The rules are defined here, because the generated classes for these files cannot have attributes.
/// </summary>
internal static class SetupReferenceChecker
{
    /// <summary>Maps the id fields of a hero file to the tables they refer to. A path such as "id/level" combines two fields into one key.</summary>
    private static readonly (string Path, Type[] Kinds)[] _heroReferenceFields =
    [
        ("combos[*].skillIds[*]", [typeof(SkillConfig)]), ("skillList[*].configId", [typeof(SkillConfig)]), ("passiveSkills[*]", [typeof(SkillConfig)]),
        ("equips[*].baseInfo.configId", [typeof(EquipConfig)]), ("equips[*].baseInfo.strLevel", [typeof(EquipUpgradeConfig)]),
        ("equips[*].baseInfo.growthLevel", [typeof(EquipGrowthConfig)]),
        ("equips[*].engraveInfos[*].id/index", [typeof(ArtifactConfig)]), ("roleBaseInfo.equipOnSlots[*].jewelry", [typeof(ItemConfig)]),
        ("roleBaseInfo.equipOnSlots[*].enchanting", [typeof(ItemConfig)]),
        ("fashions[*].baseInfo.configId", [typeof(FashionConfig)]), ("roleBaseInfo.fashionOnSlots[*].list[*].badge", [typeof(FashionPosUpgradeConfig)]),
        ("pets[*].configID", [typeof(PetConfig)]), ("pets[*].configID/lv", [typeof(PetLevelConfig)]),
        ("canUseItems[*].id", [typeof(ItemConfig)]), ("itemConfig.items[*].key", [typeof(ItemConfig)]), ("inspireItems[*]", [typeof(ItemConfig)]),
        ("roleBaseInfo.runeInfo[*].configId", [typeof(ItemConfig)]),
        ("roleBaseInfo.titleConfigId", [typeof(TitleEquipConfig)]), ("roleBaseInfo.militaryRankLevel", [typeof(MilitaryRankConfig)]),
        ("peakLevel", [typeof(PeakLevelConfig)]),
        ("selfEnhances[*].id/level", [typeof(GuildEnhancedPConfig)]), ("guildEnhances[*].id/level", [typeof(GuildEnhancedGConfig)]),
        ("artifactData.artifactMarks[*].id/level", [typeof(ArtifactMarkLevelConfig)]), ("artifactData.artifactSlotDatas[*].itemId", [typeof(ItemConfig)]),
        ("heartSourceBattleInfo.attr[*].configId", [typeof(MysteryRandConfig)]), ("heartSourceBattleInfo.attrId[*]", [typeof(EquipAttrConfig)]),
        ("vorelInfo.partnerList[*].partnerId", [typeof(RoleLinkageConfig)]), ("vorelInfo.partnerList[*].soulLink[*].config", [typeof(SoulLinkConfig)]),
        ("extraBuffs[*]", [typeof(BuffConfig)]), ("battleRobotInfo.attrId", [typeof(UnitAttrConfig)]), ("battleRobotInfo.weaponId", [typeof(EquipConfig)]),
    ];

    /// <summary>Maps the id fields of a battle setup, including its room definitions, to the tables they refer to.</summary>
    private static readonly (string Path, Type[] Kinds)[] _battleSetupReferenceFields =
    [
        ("levelInfo.buffList[*].buffId", [typeof(BuffConfig)]), ("levelInfo.roomInfos..initBuffList[*]", [typeof(BuffConfig)]),
        ("seats[*].robot", [typeof(UnitAttrConfig)]),
        ("levelInfo.roomInfos..configId", [typeof(MonsterConfig), typeof(DestructConfig), typeof(SceneRegionConfig)]),
    ];

    /// <summary>Maps each reward type to the table that defines its rewards. The keys are the numeric values of <see cref="DROP_TYPE"/>.</summary>
    private static readonly IReadOnlyDictionary<string, Type> _rewardTablesByType = new Dictionary<string, Type>
    {
        [$"{DROP_TYPE.OBJECT_TYPE_NORMAL:D}"] = typeof(ItemConfig),
        [$"{DROP_TYPE.OBJECT_TYPE_EQUIP:D}"] = typeof(EquipConfig),
        [$"{DROP_TYPE.OBJECT_TYPE_COIN:D}"] = typeof(CurrencyConfig),
        [$"{DROP_TYPE.OBJECT_TYPE_FASHION:D}"] = typeof(FashionConfig),
        [$"{DROP_TYPE.OBJECT_TYPE_BADGE:D}"] = typeof(BadgeConfig),
    };

    /// <summary>
    /// The field paths are relative to the token passed in, so it must be the root object of the
    /// hero.
    /// </summary>
    public static IEnumerable<(string Path, string Text)> CheckHero(JToken hero, ContentIndex content) => CheckIds(hero, _heroReferenceFields, content);

    /// <summary>
    /// Paths with a slash combine two sibling fields. From the id token, the first Parent is its
    /// property and the second is the object that holds both: an id of 7 with level 2 is looked up
    /// as "7/2", and as "7/0" if level is missing. Ids equal to 0 are treated as unset and skipped,
    /// whatever the second field holds. Fields that are absent from the file match no token and are
    /// not reported.
    /// </summary>
    private static IEnumerable<(string Path, string Text)> CheckIds(JToken source, (string Path, Type[] Kinds)[] references, ContentIndex content) =>
        from reference in references
        let keys = reference.Path.Split('/')
        from id in source.SelectTokens(keys[0])
        where id.ToString() != "0"
        let text = content.FindReferenceError(keys.Length == 1 ? id.ToString() : $"{id}/{id.Parent!.Parent![keys[1]] ?? 0}", reference.Kinds)
        where text != null
        select (id.Path, text);

    /// <summary>
    /// The order of the three steps sets only the order of the warnings; no step depends on the
    /// result of another.
    /// </summary>
    public static IEnumerable<(string Path, string Text)> CheckBattleSetup(JToken setup, ContentIndex content)
    {
        // The paths with two dots search all levels below roomInfos, so a configId is found
        // however deeply it is nested. Its three candidate tables go into a single lookup, because
        // the path does not tell which kind of object it belongs to.
        foreach (var warning in CheckIds(setup, _battleSetupReferenceFields, content))
            yield return warning;
        // In these two objects the property names are ids themselves, so they are checked here and
        // not through a path. A field that is missing or is not an object adds nothing.
        foreach (var (field, types) in ((string, Type[])[])[
            ("greedRewards", [typeof(GreedWindingConfig)]), ("drops", [typeof(MonsterConfig), typeof(DestructConfig)])])
            foreach (var entry in (setup[field] as JObject)?.Properties() ?? [])
                if (content.FindReferenceError(entry.Name, types) is { } text)
                    yield return (entry.Path, text);
        // Rewards lie in lists below each property of drops and greedRewards, but directly in the
        // list rewards. Elements that are not objects are skipped. The pattern on the result
        // matches only if there is a value, so a null from FindRewardError yields nothing.
        foreach (string path in (string[])["drops.*[*]", "rewards[*]", "greedRewards.*[*]"])
            foreach (var reward in setup.SelectTokens(path).OfType<JObject>())
                if (FindRewardError(reward, content) is var (field, text))
                    yield return ($"{reward.Path}.{field}", text);
    }

    /// <summary>
    /// Returns the first error of a reward, or null if there is none. The field is relative to the
    /// reward; the caller puts the reward's path before it.
    /// </summary>
    private static (string Field, string Text)? FindRewardError(JObject reward, ContentIndex content)
    {
        // The type has to be settled first, because it decides which table the id is looked up in.
        // Formatting as text makes the number 2 and the string "2" the same key, and a missing
        // type matches no key.
        if (!_rewardTablesByType.TryGetValue($"{reward["type"]}", out var table))
            return ("type", $"a type is required here: the types are {string.Join(", ", _rewardTablesByType.Select(one => $"{one.Key} {one.Value.Name}"))}");
        if (content.FindReferenceError($"{reward["id"]}", table) is { } missing)
            return ("id", missing);
        // A missing count is formatted as empty text, so it is caught together with 0.
        if ($"{reward["count"]}" is "" or "0")
            return ("count", "a count above 0 is required here");
        // Equipment carries its id twice, and both must agree: id 50 with a configId of 51 is an
        // error. SelectToken returns null if a step of the path is missing, which then differs
        // from the id as well.
        if (table == typeof(EquipConfig) && $"{reward.SelectToken("equipDetail.baseInfo.configId")}" != $"{reward["id"]}")
            return ("equipDetail", $"a baseInfo with the configId {reward["id"]} is required here");
        return null;
    }
}
