using Frameward.Game.LevelFiles;

namespace Frameward.Game.Battle.Levels;

/// <summary>Base class for the data of NPCs, regions, monster spawn points and other objects in a room.</summary>
public class LevelEntityData
{
    /// <summary>The id of a spawn point, region or destructible object in the scene file. Not set for portals, NPCs and treasure boxes.</summary>
    public int GlobalId;
    /// <summary>The config id of an NPC or region. Not used for other entities.</summary>
    public int ConfigId;

    /// <summary>The position in world space.</summary>
    public Vec3 position;

    public Vec3 rotation;
    /// <summary>For regions, the scale of the visuals. For treasure boxes and destructible objects, the scale of the collision area.</summary>
    public Vec3 scale;
    /// <summary>Unused. The name from the scene file or the region's config.</summary>
    public string? EntityName;
    /// <summary>Unused. The description from the scene file or the region's config.</summary>
    public string? EntityDescription;
    /// <summary>Unused. The colour from the scene file.</summary>
    public Color color;

    /// <summary>Copies the entity's data from the scene file. <c>offset</c> is the position of the room.</summary>
    protected void InitFromSceneData(LevelSceneEntityDatabase database, Vec3 eulerAngles, Vec3 offset)
    {
        position = new Vec3(database.Position[0], database.Position[1], database.Position[2]) + offset;
        rotation = eulerAngles;
        scale = new Vec3(database.Scale, database.Scale, database.Scale);
        EntityName = database.Name;
        EntityDescription = database.Description;
        color = new Color(database.Color[0], database.Color[1], database.Color[2], database.Color[3]);
    }

    protected static Vec3 GetEulerAngles(float[] quaternion) => new Quat(quaternion[0], quaternion[1], quaternion[2], quaternion[3]).EulerAngles;
}
