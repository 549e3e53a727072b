using Frameward.Game.Battle.Skills;

namespace Frameward.Game.Battle.Flow.Modes;

/// <summary>The skills that a tester has chosen for a job, in both modes.</summary>
public class SkillSettingPage
{
    public int jobId;
    public bool isGroup = true;
    public List<ComboSkillData> tiled = [];
    public List<ComboSkillData> groups = [];
    public string? tiledSingleQte;
    public string? groupSingleQte;
    public List<int> passiveSkills = [];
}

/// <summary>The monsters that stand in the editor's room when it opens.</summary>
public class EditorMonsterPresData
{
    public List<(int ConfigId, int X, int Y, int Z)> monsterInfo = [];
}
