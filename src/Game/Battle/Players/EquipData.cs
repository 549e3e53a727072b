using Frameward.Game.Battle.Attributes;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Progression.Items;
using Frameward.Game.Config.Tables.Skills;
using Netprotocol;
using AttrAttribute = Frameward.Game.Battle.Attributes.AttrAttribute;

namespace Frameward.Game.Battle.Players;

/// <summary>A piece of a player's equipment with its rolled attributes and upgrades.</summary>
public sealed class EquipData
{
    private const int MaxAttributeRoll = 1000;
    private const int AttributeEngravingType = 1;

    public required EquipConfig config;
    public ulong EquipUid;
    public int Quality;
    public int StrengthLv;
    public int GrowthLv;

    /// <summary>The type of the random attribute that the equipment gains as its growth level increases.</summary>
    public int GrowthAttrType;

    /// <summary>The number of growth levels that the equipment loses for this battle. Chosen at random.</summary>
    public int UnusualMinusLv;

    public int SympathizeLevel;

    /// <summary>Whether the equipment adds its attributes to the actor. False if it is for display only.</summary>
    public bool IsAttrInvoke;

    /// <summary>Main attributes, with the bonuses from <see cref="ApplyEnhancement"/> already applied.</summary>
    public readonly List<AttrAttribute> attrAttribute = [];

    /// <summary>The ids of the randomly rolled attributes, each with its rolled value from 0 to 1000.</summary>
    public readonly List<PropertyEntry> ratePropertyList = [];

    public readonly List<int> equipEngraveAttrList = [];
    public readonly List<int> equipEngravePandoraList = [];

    /// <summary>Ids of bonus effects that replace those in the configuration.</summary>
    public readonly List<int> replaceEntry = [];

    public readonly List<int> temphere80s = [];
    public readonly List<EquipFusionInfo> fusionInfos = [];

    public FFactor FightScore { get; set; } = FFactor.zero;
    /// <summary>The equipment's magic resistance rating. Only used in the battle report.</summary>
    public int MagicScore { get; set; }

    /// <summary>Creates the equipment from the server's data. If its configuration is missing, logs an error and returns null.</summary>
    public static EquipData? GetEquipData(EquipInfo equipInfo, bool isAttrInvoke)
    {
        // Generate the random number even if the config is missing, to keep the battle's random sequence unchanged.
        int lostLevels = RollGrowthLevelLoss(equipInfo.GrowthAbnormalLevel);
        var info = equipInfo.BaseInfo;
        if (DataManager.GetContainer<EquipsConfig>().GetData(info.ConfigId) is not { } row)
        {
            GameLog.LogErrorFormat("No EquipConfigfound, id: {0}", info.ConfigId);
            return null;
        }
        var equip = new EquipData
        {
            config = row,
            EquipUid = info.Uid,
            Quality = info.Quality,
            StrengthLv = info.StrLevel,
            GrowthLv = info.GrowthLevel,
            GrowthAttrType = equipInfo.GrowthAttrType,
            UnusualMinusLv = lostLevels,
            SympathizeLevel = equipInfo.SympathizeLevel,
            IsAttrInvoke = isAttrInvoke,
            MagicScore = row.equipAntiMagicAttr?.GetFixedPointValue().roundInt ?? 0,
        };
        if (isAttrInvoke)
            equip.ReadAttributeRollsAndSetFightScore(equipInfo);
        equip.AddUpgradeAndGrowthScores();
        equip.ReadEngravings(equipInfo);
        equip.ReadMainAttributes(equipInfo.IntensifyAttr);
        equip.fusionInfos.AddRange(equipInfo.FusionInfos.Select(fusion => new EquipFusionInfo(fusion.ItemId, fusion.EquipId)));
        equip.temphere80s.AddRange(equipInfo.Temphered80S);
        return equip;
    }

    /// <summary>Creates equipment without attribute bonuses. If the equipment is a weapon, it still determines the elements of the actor's attacks.</summary>
    public static EquipData? CreateWithoutAttributes(int configId) =>
        GetEquipData(new EquipInfo { BaseInfo = new EquipBaseInfo { ConfigId = configId } }, false);

    private static int RollGrowthLevelLoss(int abnormalLevel)
    {
        if (abnormalLevel == 0 || DataManager.GetContainer<EquipAbnormalsConfig>().GetData(abnormalLevel) is not { } row)
            return 0;
        int randomValue = BattleRandom.RandomRange(0, 1000);
        return row.attr is { } loss && randomValue < loss.rate ? loss.lv : 0;
    }

    private void ReadAttributeRollsAndSetFightScore(EquipInfo info)
    {
        int roll = 0;
        foreach (var attr in info.AttrInfos)
        {
            ratePropertyList.Add(new PropertyEntry(attr.ConfigId, attr.Value));
            if (attr.ConfigId == config.equipBasicAttr)
                roll = attr.Value;
        }

        // Rolls from 800 to 1000 are rescaled to the range from 0 to 1000. Lower rolls are used unchanged.
        long rollScore = roll >= 800 ? 5L * roll - 4000 : roll;
        if (rollScore > 0)
            FightScore = new FFactor(config.attachRateScore * (85_000 + 15 * rollScore + (rollScore == MaxAttributeRoll ? 2_500 : 0)), 100_000);
    }

    private void AddUpgradeAndGrowthScores()
    {
        if (StrengthLv > 0 && DataManager.GetContainer<EquipUpgradesConfig>().GetData(StrengthLv, config.equipLv, Quality) is { } upgrade)
            FightScore += upgrade.GetScore((EquipPositionType)config.equippositionType);
        if (GrowthLv > 0 && DataManager.GetContainer<EquipGrowthsConfig>().GetData(GrowthLv, config.equipLv, Quality) is { } growth)
            FightScore += growth.GetScore((EquipPositionType)config.equippositionType);
    }

    private void ReadEngravings(EquipInfo info)
    {
        foreach (var engraving in info.EngraveInfos)
        {
            if (DataManager.GetContainer<ArtifactsConfig>().GetData(engraving.Id, engraving.Index) is not { } row)
                continue;
            FightScore += row.score;
            (row.source == AttributeEngravingType ? equipEngraveAttrList : equipEngravePandoraList).AddRange(row.natureAdds ?? []);
        }
    }

    private void ReadMainAttributes(IntensifyAttr? intensifyInfo)
    {
        foreach (var entry in EquipAttrsConfig.GetEntries(config.equipMainAttr))
            attrAttribute.Add(new AttrAttribute(entry.mainType, entry.subType, entry.GetFixedPointValue(), entry.numType, false));
        if (intensifyInfo == null)
            return;
        foreach (var entry in intensifyInfo.AttrAttribute)
            if (entry.IsIntensify && entry.Sort >= 1 && entry.Sort <= attrAttribute.Count)
                attrAttribute[entry.Sort - 1] = ApplyEnhancement(attrAttribute[entry.Sort - 1]);
        replaceEntry.AddRange(intensifyInfo.ReplaceEntrys.Select(entry => entry.ChangeEntry));
    }

    /// <summary>Increases an attribute. Small values are multiplied by a factor, and large values get a flat bonus.</summary>
    private static AttrAttribute ApplyEnhancement(AttrAttribute entry)
    {
        if (DataManager.GetContainer<EquipAttrMainAttrValueAdsConfig>().GetData(entry.mainType, entry.subType, entry.numType) is not { } row)
            return entry;
        bool isNegative = entry.value.IsNegative;
        var amount = isNegative ? -entry.value : entry.value;
        amount = amount > FFactor.NewVFactorF1000(row.max)
            ? amount + FFactor.NewVFactorF1000(row.valueAdded)
            : amount * DataManager.GetContainer<BattleGlobalsConfig>().Global.mainAttrValueAdded1 / 1000;
        entry.SetValue(isNegative ? -amount : amount, true);
        return entry;
    }
}

/// <summary>Equipment that was fused into another piece of equipment, and the item that was used for the fusion.</summary>
public readonly record struct EquipFusionInfo(int itemId, int equipId);
