using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Config.Tables.Progression.Appearance;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Progression.Items;
using Frameward.Game.LevelFiles;
using Netprotocol;

namespace Frameward.Game.Battle.Levels;

/// <summary>Describes an NPC in a room.</summary>
public sealed class LevelNPCData : LevelEntityData
{
    public ulong uid;
    public NPCConfig? config;
    /// <summary>Unused. The item that the NPC sells.</summary>
    public LevelCommodityData? commodity;
    /// <summary>The parameters of the NPC's function, such as the interaction limit. Currently always null.</summary>
    public NPCFuncParamConfig? funparamConfig;

    /// <summary>Half the width and depth of the area in which heroes can interact with the NPC.</summary>
    public Vec2 triggerSize;

    /// <summary>The number of interactions with the NPC. Always 0 in the game, because only tests call BattleScene.NPCInteractived.</summary>
    public int interactivedCount;
    /// <summary>Unused. Whether the party has bought the NPC's item.</summary>
    public bool bought;

    public LevelNPCData()
    {
    }

    public LevelNPCData(LevelSceneNPCDatabase database, NpcInfo info, Vec3 offset)
    {
        uid = info.BaseInfo.Uid;
        config = DataManager.GetContainer<NPCsConfig>().GetData(info.ConfigId);
        InitFromSceneData(database, GetEulerAngles(database.Rotation), offset);
        ConfigId = database.Resid;
        triggerSize = new Vec2(database.MinFindRange[0], database.MinFindRange[1]);
    }

    /// <summary>The maximum number of interactions with a wishing well. Currently always 0 and ignored, because funparamConfig is null.</summary>
    public int maxInteractiveCount => config?.functionType == (int)NPCFuncType.WishingPool ? funparamConfig?.interactiveCount ?? 0 : 0;

    public void SetBought(bool value) => bought = value;
    public void SetInteractived() => interactivedCount++;
}

/// <summary>Unused. An item that an NPC sells.</summary>
public sealed class LevelCommodityData
{
    public ulong uid;
    public DROP_TYPE type;
    public int quantity;
    public int configId;
    public ItemConfig? item;
    public EquipConfig? equip;
    public FashionConfig? fashion;
    public CurrencyConfig? currency;
    public string? resPath;
    public string? qualityPath;
    public int currencyType;
    public int price;
    public EquipInfo? equipInfo;
}
