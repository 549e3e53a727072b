using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.LevelFiles;
using Netprotocol;

namespace Frameward.Game.Battle.Levels;

/// <summary>Describes a treasure box in a room. Only used by tests.</summary>
public sealed class LevelTreasureBoxData : LevelEntityData
{
    public ulong uid;
    /// <summary>Unused.</summary>
    public int globalId;
    /// <summary>The configuration of the box's model and animations. It does not define the contents.</summary>
    public TreasureBoxConfig? config;
    /// <summary>Half the width and depth of the area in which heroes can open the box.</summary>
    public Vec2 triggerSize = new(2, 2);

    /// <summary>The time in ms that it takes to open the box.</summary>
    public int CD;

    /// <summary>Whether the progress of opening the box is kept after an interruption.</summary>
    public bool IsContuine;

    public LevelTreasureBoxData()
    {
    }

    public LevelTreasureBoxData(LevelSceneTreasureBoxDatabase database, TreasureBoxInfo info, Vec3 offset)
    {
        uid = info.BaseInfo?.Uid ?? 0;
        config = DataManager.GetContainer<TreasureBoxsConfig>().GetData(info.ConfigId);
        InitFromSceneData(database, GetEulerAngles(database.Rotation), offset);
        ConfigId = database.Resid;
        CD = database.CD;
        IsContuine = database.isCanContuine;
    }
}
