using Frameward.Game.Battle.Skills;

namespace Frameward.Game.Battle.Flow.Modes;

/// <summary>The skill loadout that a tester has selected in the editor for a character class (job).</summary>
public class SkillSettingPage
{
    public int jobId;
    public bool isGroup = true;
    public List<ComboSkillData> tiled = [];
    public List<ComboSkillData> groups = [];
    /// <summary>
    /// The contents of the editor's text field for QTE skills, as comma-separated "slot:skill" pairs. The parsed skills are stored in <see cref="tiled"/>.
    /// </summary>
    public string? tiledSingleQte;
    /// <summary>Unused.</summary>
    public string? groupSingleQte;
    public List<int> passiveSkills = [];
}

/// <summary>The monsters that are spawned when the editor opens.</summary>
public class EditorMonsterPresData
{
    /// <summary>The config id and position of each monster. Positions are in ten-thousandths of a metre.</summary>
    public List<(int ConfigId, int X, int Y, int Z)> monsterInfo = [];
}
