using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles;
using Newtonsoft.Json;

namespace Frameward.Game.Battle.Units;

/// <summary>
/// Positions of the attachment points of all models. The simulation reads them from a table, because animated poses are only calculated for display.
/// </summary>
public static class AttachmentPointOffsets
{
    private const string FileName = "BindOffsets";

    /// <summary>Offsets by model and attachment point, in world units. They are relative to the feet of a model that faces +x.</summary>
    private static Dictionary<string, Dictionary<string, float[]?>?>? _offsetsByModel;

    private static readonly List<(string Model, string Bind)> _reportedMissingAttachmentPoints = [];

    /// <summary>Returns the offset from a unit's position to an attachment point, for the unit's current direction and scale.</summary>
    public static FVector3 GetOffset(BattleUnit unit, string bind)
    {
        if (bind == nameof(AttachPoint.Orign))
            return FVector3.zero;
        var data = unit.UnitData;
        var offset = GetOffsetOrZero(data?.JobConfigData?.modelResId ?? data?.MonsterData?.resId ?? data?.summonData?.resId ?? data?.PetConfig?.resId
            ?? "", bind);
        var scale = unit.GetScale();
        return new FVector3(ScaleLength(offset.x * unit.GetFaceDirection(), scale.x), ScaleLength(offset.y, scale.y), ScaleLength(offset.z, scale.z));

        static int ScaleLength(int length, int scale) => length * new FInt(scale).factor;
    }

    /// <summary>Clears the table, so that the next battle loads it again.</summary>
    public static void Clear()
    {
        _offsetsByModel = null;
        _reportedMissingAttachmentPoints.Clear();
    }

    /// <summary>
    /// Returns the offset of an attachment point. If the attachment point is missing, logs an error once and returns zero, which is the position of the feet.
    /// </summary>
    private static FVector3 GetOffsetOrZero(string model, string bind)
    {
        if ((_offsetsByModel ??= LoadOffsets()).GetValueOrDefault(model)?.GetValueOrDefault(bind) is [var x, var y, var z])
            return new FVector3(x, y, z);
        if (!_reportedMissingAttachmentPoints.Contains((model, bind)))
        {
            _reportedMissingAttachmentPoints.Add((model, bind));
            GameLog.LogError($"{FileName} has no entry for attachment point {bind} of model {model}, so the position of the model is used");
        }
        return FVector3.zero;
    }

    private static Dictionary<string, Dictionary<string, float[]?>?> LoadOffsets()
    {
        try
        {
            return JsonConvert.DeserializeObject<Dictionary<string, Dictionary<string, float[]?>?>>(ResourcesManager.Instance.LoadConfig(FileName) ?? "") ?? [];
        }
        catch (JsonException error)
        {
            GameLog.LogError($"{FileName} cannot be read: {error.Message}");
            return [];
        }
    }
}
