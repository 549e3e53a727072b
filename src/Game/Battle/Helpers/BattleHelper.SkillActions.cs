using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Config;
using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles;
using MessagePack;
using Newtonsoft.Json;

namespace Frameward.Game.Battle.Helpers;

// Loads skill timelines from skill action files and caches the parsed files.
public partial class BattleHelper
{
    private static readonly Dictionary<string, TimelineDefinition> m_SkillActionDataMap = [];

    /// <summary>Creates a timeline from a skill action file. Returns null if the file is missing or invalid.</summary>
    public static SkillActionData? GetSkillActionData(string? name)
    {
        if (string.IsNullOrEmpty(name))
            return null;
        if (m_SkillActionDataMap.TryGetValue(name, out var layout))
            return new SkillActionData(layout);
        return ReadSkillAction(name) is { } file ? new SkillActionData(m_SkillActionDataMap[name] = new TimelineDefinition(file)) : null;
    }

    public static void ClearSkillActionDataMap() => m_SkillActionDataMap.Clear();

    private static SkillActionDataBase? ReadSkillAction(string name)
    {
        var resources = ResourcesManager.Instance;
        try
        {
            if (SkillActionData.SerializeType == SkillActionSerializeType.MsgPack)
                return resources.LoadSkillActionBytes(name) is { } bytes ? RecordFile.Read<SkillActionDataBase>(bytes) : null;
            return resources.LoadSkillActionConfig(name) is { Length: > 0 } text ? RecordFile.Read<SkillActionDataBase>(text) : null;
        }
        catch (Exception e) when (e is JsonException or MessagePackSerializationException)
        {
            GameLog.LogErrorFormat("The skill action {0} cannot be read: {1}", name, e.Message);
            return null;
        }
    }
}
