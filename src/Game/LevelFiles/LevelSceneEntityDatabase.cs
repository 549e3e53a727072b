/*
 * Holds the data of the entities placed in a scene, together with the converter that picks a class
 * for each one. Common fields sit in a base class, and derived classes add what one type of entity
 * needs. The converter reads the type number from the JSON object, and for regions a second
 * number, before it creates an instance that still has its default values. Types it does not list
 * become plain base entities.
 */
using System.Globalization;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Config.Tables.Units;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Frameward.Game.LevelFiles;

/// <summary>An entity that the phases of a scene can spawn.</summary>
public class LevelSceneEntityDatabase
{
    public int Globalid; // id that the server uses for the entity
    /// <summary>
    /// The class chosen by the converter decides which table this id refers to. Spawn points have
    /// no table here, because their monster groups are listed in their waves.
    /// </summary>
    [RefersTo(typeof(NPCConfig), WhenRecordType = typeof(LevelSceneNPCDatabase))]
    [RefersTo(typeof(DestructConfig), WhenRecordType = typeof(LevelSceneDestructibleDatabase))]
    [RefersTo(typeof(SceneRegionConfig), WhenRecordType = typeof(LevelSceneRegionDatabase))]
    public int Resid; // id of the row in the table for this type of entity
    public string? Name;
    public string? Description;
    /// <summary>
    /// The converter reads this same number from the JSON to choose the class, so changing it on a
    /// loaded entity does not change the class.
    /// </summary>
    public LevelSceneEntityType Type;
    public float[] Position = [0, 0, 0];
    public float Scale = 1;
    public float[] Color = [1, 1, 1, 1];
    public bool IsDynamic;
}

public sealed class LevelSceneNPCDatabase : LevelSceneEntityDatabase
{
    public float[] Rotation = [0, 0, 0, 0]; // quaternion, as for all entities
    public float[] MinFindRange = [1, 3]; // size of the area in which heroes can interact with the entity
    public float[] MaxFindRange = [2.5f, 5];
}

public sealed class LevelSceneDestructibleDatabase : LevelSceneEntityDatabase
{
    public float[] Rotation = [0, 0, 0, 0];
    public int Level;
    public int FlushGroupID;
}

public sealed class LevelSceneTreasureBoxDatabase : LevelSceneEntityDatabase
{
    public float[] Rotation = [0, 0, 0, 0];
    [Milliseconds] public int CD = 3000;
    public bool isCanContuine = true; // the chest can be opened again
}

/// <summary>Deserializes each entity in a scene file into the class that matches the entity's type.</summary>
public sealed class LevelSceneEntityJsonConverter : JsonConverterTemplate<LevelSceneEntityDatabase>
{
    /// <summary>
    /// The cast accepts numbers that the enum does not define, and these reach the default case.
    /// For example, type 3 also needs a region type, while type 9 gives a base entity.
    /// </summary>
    protected override LevelSceneEntityDatabase Create(Type objectType, JObject json) => (LevelSceneEntityType)ReadInt(json, "type", "Type") switch
    {
        LevelSceneEntityType.NPC => new LevelSceneNPCDatabase(),
        LevelSceneEntityType.MONSTER => new LevelSceneMonsterDatabase(),
        LevelSceneEntityType.DESTRUCTIBLE => new LevelSceneDestructibleDatabase(),
        LevelSceneEntityType.REGION => CreateRegion((LevelSceneRegionConfigType)ReadInt(json, "regionType", "RegionType")),
        LevelSceneEntityType.BOX => new LevelSceneTreasureBoxDatabase(),
        _ => new LevelSceneEntityDatabase(),
    };

    /// <summary>
    /// Several portal kinds share one class, so only their RegionType tells them apart. An unlisted
    /// region type gives a base entity, which has no region fields.
    /// </summary>
    private static LevelSceneEntityDatabase CreateRegion(LevelSceneRegionConfigType type) => type switch
    {
        LevelSceneRegionConfigType.Buff => new LevelSceneBuffRegionDatabase(),
        LevelSceneRegionConfigType.Trap => new LevelSceneTrapRegionDatabase(),
        LevelSceneRegionConfigType.Halo => new LevelSceneHaloRegionDatabase(),
        LevelSceneRegionConfigType.RegionTrigger => new LevelSceneRegionDatabase(),
        LevelSceneRegionConfigType.TownPortal => new LevelSceneTownPortalDatabase(),
        LevelSceneRegionConfigType.BattlePortal or LevelSceneRegionConfigType.NextStagePortal or LevelSceneRegionConfigType.BackToTownPortal
            or LevelSceneRegionConfigType.HangupPortal or LevelSceneRegionConfigType.ShenYuanFastPortal => new LevelSceneBattlePortalDatabase(),
        _ => new LevelSceneEntityDatabase(),
    };

    private static int ReadInt(JObject json, string name, string otherName)
    {
        // The second spelling is tried only if the first is absent. An explicit JSON null counts
        // as present and fails to parse below.
        var value = json[name] ?? json[otherName];
        // Parsing the text means that both 3 and "3" are accepted, but an enum name such as "NPC"
        // is not.
        if (int.TryParse(value?.ToString(), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int number))
            return number;
        // LevelSceneDatabase.Read catches this kind of exception to put the scene's name in front
        // of the message.
        throw new JsonSerializationException($"An entity's \"{name}\" is not an integer: {value}");
    }
}
