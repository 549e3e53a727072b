namespace Frameward.Game.Battle.Helpers;

public static partial class BattleHelper
{
    public static int GetEditorPrefsJobId() => 0; // UNBUILT
    public static int GetEditorPrefsWeaponId(int jobId) => 0; // UNBUILT
    public static SkillSettingPage GetEditorPrefsSkills(int jobId) => new() { jobId = jobId }; // UNBUILT
    public static void UpdateBattleEditorRoleSkills(SkillSettingPage page) { } // UNBUILT
}
