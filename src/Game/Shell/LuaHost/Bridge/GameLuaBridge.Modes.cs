namespace Frameward.Game.Shell.LuaHost;

// Notifications that only some battle modes use.
public static partial class GameLuaBridge
{
    // PvP, tavern, boss rush, dungeon runs and training

    /// <summary>Resets the views at the start of a PvP round.</summary>
    public static void ResetPvpUIData() => CallLua("ResetPvpUIData");

    /// <summary>Reports the winner of a round between two teams: 1 for red, 2 for blue, 0 for a draw.</summary>
    public static void Pvp3RoundResult(int result) => CallLua("Pvp3RoundResult", result);

    /// <summary>Announces a vote on which team receives a buff. The vote starts in `time` ms. `camp` is the local player's team.</summary>
    public static void ShowSupportBuff(int buffId, int time, int camp) => CallLua("ShowSupportBuff", buffId, time, camp);

    /// <summary>Notifies the UI that the vote on which team receives a buff has started. The vote lasts `time` ms.</summary>
    public static void StartSupportBuff(int time) => CallLua("StartSupportBuff", time);

    /// <summary>
    /// Reports the result of a vote in which the players who are not fighting choose the team that receives a buff. `result` is 1 for red, 2 for blue and 0 for
    /// neither. `time` is the duration of the buff in ms. `bSelfInBattle` is true if the local player is fighting.
    /// </summary>
    public static void SnatchBuffResult(int result, int buffId, int time, bool bSelfInBattle) =>
        CallLua("SnatchBuffResult", result, buffId, time, bSelfInBattle);

    /// <summary>Hides the result of the vote.</summary>
    public static void HideSupportBuff() => CallLua("HideSupportBuff");

    /// <summary>Shows the current state of the vote for a buff. `percent` ranges from -1 (blue has won) to 1 (red has won).</summary>
    public static void GetOtherSupport(float percent) => CallLua("GetOtherSupport", percent);

    /// <summary>
    /// Reports the energy of a player's team in tavern mode. `bean` is the number of full energy bars. `currLine` and `maxLine` are the current and maximum
    /// energy of the bar that is being filled.
    /// </summary>
    public static void UpdateTavrenEnergy(ulong roleId, int currLine, int maxLine, int bean) =>
        CallLua("UpdateTavrenEnergy", roleId, currLine, maxLine, bean);

    /// <summary>Tells the UI which special skills can currently be cast in tavern mode.</summary>
    public static void UpdateTavrenSkillStatus(List<int> slotIds, List<bool> statusList) =>
        CallLua("UpdateTavrenSkillStatus", EventArg.FromObject(slotIds), EventArg.FromObject(statusList));

    /// <summary>Shows all bosses at the start of a boss rush. `listMonsterId` is a JSON array with the uid and config id of each boss.</summary>
    public static void ShowPromotionViewWithData(string? listMonsterId) => CallLua("ShowPromotionViewWithData", listMonsterId);

    /// <summary>Shows or hides a hint that the given player is waiting at the portal to the next dungeon run.</summary>
    public static void ShowShenYuanAgainTip(bool isShow, string? roleName) => CallLua("ShowShenYuanAgainTip", isShow, roleName);

    /// <summary>Starts the countdown to the next dungeon run, or cancels it if `isShow` is false.</summary>
    public static void ShowShenYuanAgainSelect(bool isShow, int second) => CallLua("ShowShenYuanAgainSelect", isShow, second);

    /// <summary>Sets whether the next dungeon run starts automatically after this battle.</summary>
    public static void SetGameCityAutoShengYuan(bool isAuto) => CallLua("SetAutoShengYuan", isAuto);

    /// <summary>Notifies the UI that the player has ended the training session.</summary>
    public static void PracticeOver() => CallLua("PracticeOver");

    /// <summary>Notifies the UI that a training session has been completed. `isReportDue` is true if the UI should show the statistics.</summary>
    public static void PracticeOver(bool isReportDue) => CallLua("PracticeOver", isReportDue);

    // Mini-games and countdowns

    /// <summary>Shows a countdown. The time is in seconds.</summary>
    public static void ShowCountDownRaid(int countTime) => CallLua("ShowCountDownRaid", countTime);

    /// <summary>Forwards a call from a battle script to the UI. The UI of the sample game ignores it.</summary>
    public static void ShowCountTimeWoodenMan(string? uid, int totalTime, bool isShow) => CallLua("ShowCountTimeWoodenMan", uid, totalTime, isShow);

    /// <summary>Forwards a call from a battle script to the UI. The UI of the sample game ignores it.</summary>
    public static void UpdateWoodenMan(string? uid, int num) => CallLua("UpdateWoodenMan", uid, num);

    /// <summary>Forwards a call from a battle script to the UI. The UI of the sample game ignores it.</summary>
    public static void ShowNeedBallColor(string? uid, int totalTime, int idx) => CallLua("ShowNeedBallColor", uid, totalTime, idx);

    /// <summary>Forwards a call from a battle script to the UI. The UI of the sample game ignores it.</summary>
    public static void ShowNeedBallColorEffect(string? uid, bool finish, int time) => CallLua("ShowNeedBallColorEffect", uid, finish, time);

    /// <summary>Forwards a call from a battle script to the UI. The UI of the sample game ignores it.</summary>
    public static void HideNeedBallColor(string? uid) => CallLua("HideNeedBallColor", uid);

    /// <summary>Forwards a call from a battle script to the UI. The UI of the sample game ignores it.</summary>
    public static void ShowClickRemoveBearUI(int totaleTime) => CallLua("ShowClickRemoveBearUI", totaleTime);

    /// <summary>Forwards a call from a battle script to the UI. The UI of the sample game ignores it.</summary>
    public static void HideClickRemoveBearUI() => CallLua("HideClickRemoveBearUI");

    /// <summary>Forwards a call from a battle script to the UI. The UI of the sample game ignores it.</summary>
    public static void UpdateClickRemoveBearUI(int progress, int totale) => CallLua("UpdateClickRemoveBearUI", progress, totale);

    /// <summary>Forwards a call from a battle script to the UI. The UI of the sample game ignores it.</summary>
    public static void IsSuccClickRemoveBear(bool isSucc) => CallLua("IsSuccClickRemoveBear", isSucc);

    /// <summary>Unused.</summary>
    public static void ShowTimeSpaceGateUI(int totaleTime) => CallLua("ShowTimeSpaceGateUI", totaleTime);

    /// <summary>Forwards a call from a battle script to the UI. The UI of the sample game ignores it.</summary>
    public static void UpdateTimeSpaceGateUI(string? uid, int progress, int totaleTime) => CallLua("UpdateTimeSpaceGateUI", uid, progress, totaleTime);

    /// <summary>Forwards a call from a battle script to the UI. The UI of the sample game ignores it.</summary>
    public static void UpdateTimeUICountdown(string? uid, bool isShow, int progress, int totaleTime, string? info, int idx) =>
        CallLua("UpdateTimeUICountdown", uid, isShow, progress, totaleTime, info, idx);

    /// <summary>Shows the room timer with the given remaining time in ms, or hides it.</summary>
    public static void SetRoomDownTime(bool isShow, int time) => CallLua("SetRoomDownTime", isShow, time);

    /// <summary>Shows or hides a countdown that is controlled by a battle script. `time` is the remaining time in ms.</summary>
    public static void SetCustomDownTime(bool isShow, int time) => CallLua("SetCustomDownTime", isShow, time);
}
