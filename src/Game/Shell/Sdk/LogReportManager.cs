namespace Frameward.Game.Shell.Sdk;

public static partial class LogReportManager
{
    // UNBUILT
    public static void ReportPlayMode(int playModeStatus, int playModeType, string playModeId, long duration, string failReason, string teamTag,
        string teamData, string teamEquips, string dropItems, string awardItems, string rebirthTimes, string damageData, string levelScore,
        long battleUid, int battleRaidUid)
    {
    }
}
