namespace Frameward.Game.Shell.LuaHost;

// Functions that only some battle modes use.
public static partial class GameLuaBridge
{
    // Player versus player, and the abyss

    /// <summary>Called when a round between players starts and the views must be reset.</summary>
    public static void ResetPvpUIData() => Notify("ResetPvpUIData");

    /// <summary>Reports the winner of a round between two teams: 1 for red, 2 for blue, 0 for a draw.</summary>
    public static void Pvp3RoundResult(int result) => Notify("Pvp3RoundResult", result);

    /// <summary>Announces a vote of the spectators about a buff. It starts after `time` ms. `camp` is the camp that this client supports.</summary>
    public static void ShowSupportBuff(int buffId, int time, int camp) => Notify("ShowSupportBuff", buffId, time, camp);

    /// <summary>Called when the vote about the buff starts. It lasts `time` ms.</summary>
    public static void StartSupportBuff(int time) => Notify("StartSupportBuff", time);

    /// <summary>
    /// Reports the result of the vote about the buff: 1 if red gets it, 2 if blue gets it, 0 if nobody does. `time` is the duration of the buff in ms.
    /// </summary>
    public static void SnatchBuffResult(int result, int buffId, int time, bool bSelfInBattle) =>
        Notify("SnatchBuffResult", result, buffId, time, bSelfInBattle);

    /// <summary>Called when the result of the vote no longer needs to be shown.</summary>
    public static void HideSupportBuff() => Notify("HideSupportBuff");

    /// <summary>Reports the current state of the vote, from -1 (blue leads) to 1 (red leads).</summary>
    public static void GetOtherSupport(float percent) => Notify("GetOtherSupport", percent);

    /// <summary>Reports the energy of a player in the tavern mode. `bean` counts how often the energy line was filled.</summary>
    public static void UpdateTavrenEnergy(ulong roleId, int currLine, int maxLine, int bean) =>
        Notify("UpdateTavrenEnergy", roleId, currLine, maxLine, bean);

    /// <summary>Reports which special skills of the tavern mode can be cast, by slot.</summary>
    public static void UpdateTavrenSkillStatus(List<int> slotIds, List<bool> statusList) =>
        Notify("UpdateTavrenSkillStatus", EventArg.FromObject(slotIds), EventArg.FromObject(statusList));

    /// <summary>Shows the bosses of the promotion battle. `listMonsterId` is a JSON array.</summary>
    public static void ShowPromotionViewWithData(string? listMonsterId) => Notify("ShowPromotionViewWithData", listMonsterId);

    /// <summary>Called when a player enters or leaves the portal to the next run.</summary>
    public static void ShowShenYuanAgainTip(bool isShow, string? roleName) => Notify("ShowShenYuanAgainTip", isShow, roleName);

    /// <summary>Called when enough players are in the portal, and the next run starts after `second` seconds. `isShow` is false if it is cancelled.</summary>
    public static void ShowShenYuanAgainSelect(bool isShow, int second) => Notify("ShowShenYuanAgainSelect", isShow, second);

    /// <summary>Sets whether the next run starts automatically after this battle.</summary>
    public static void SetGameCityAutoShengYuan(bool isAuto) => Notify("SetAutoShengYuan", isAuto);

    /// <summary>
    /// Called when the training ends. Without an argument, the player has ended it. Otherwise the argument tells whether the statistics must still be shown.
    /// </summary>
    public static void PracticeOver() => Notify("PracticeOver");

    /// <summary>
    /// Called when the training ends. Without an argument, the player has ended it. Otherwise the argument tells whether the statistics must still be shown.
    /// </summary>
    public static void PracticeOver(bool isReportDue) => Notify("PracticeOver", isReportDue);

    // Mini-games and countdowns of battle scripts

    /// <summary>Shows a countdown. The time is in seconds.</summary>
    public static void ShowCountDownRaid(int countTime) => Notify("ShowCountDownRaid", countTime);

    /// <summary>Only called by scripts, through PandoraSystem.</summary>
    public static void ShowCountTimeWoodenMan(string? uid, int totalTime, bool isShow) => Notify("ShowCountTimeWoodenMan", uid, totalTime, isShow);

    /// <summary>Only called by scripts, through PandoraSystem.</summary>
    public static void UpdateWoodenMan(string? uid, int num) => Notify("UpdateWoodenMan", uid, num);

    /// <summary>Only called by scripts, through PandoraSystem.</summary>
    public static void ShowNeedBallColor(string? uid, int totalTime, int idx) => Notify("ShowNeedBallColor", uid, totalTime, idx);

    /// <summary>Only called by scripts, through PandoraSystem.</summary>
    public static void ShowNeedBallColorEffect(string? uid, bool finish, int time) => Notify("ShowNeedBallColorEffect", uid, finish, time);

    /// <summary>Only called by scripts, through PandoraSystem.</summary>
    public static void HideNeedBallColor(string? uid) => Notify("HideNeedBallColor", uid);

    /// <summary>Only called by scripts, through PandoraSystem.</summary>
    public static void ShowClickRemoveBearUI(int totaleTime) => Notify("ShowClickRemoveBearUI", totaleTime);

    /// <summary>Only called by scripts, through PandoraSystem.</summary>
    public static void HideClickRemoveBearUI() => Notify("HideClickRemoveBearUI");

    /// <summary>Only called by scripts, through PandoraSystem.</summary>
    public static void UpdateClickRemoveBearUI(int progress, int totale) => Notify("UpdateClickRemoveBearUI", progress, totale);

    /// <summary>Only called by scripts, through PandoraSystem.</summary>
    public static void IsSuccClickRemoveBear(bool isSucc) => Notify("IsSuccClickRemoveBear", isSucc);

    /// <summary>Never called by the game.</summary>
    public static void ShowTimeSpaceGateUI(int totaleTime) => Notify("ShowTimeSpaceGateUI", totaleTime);

    /// <summary>Only called by scripts, through PandoraSystem.</summary>
    public static void UpdateTimeSpaceGateUI(string? uid, int progress, int totaleTime) => Notify("UpdateTimeSpaceGateUI", uid, progress, totaleTime);

    /// <summary>Only called by scripts, through PandoraSystem.</summary>
    public static void UpdateTimeUICountdown(string? uid, bool isShow, int progress, int totaleTime, string? info, int idx) =>
        Notify("UpdateTimeUICountdown", uid, isShow, progress, totaleTime, info, idx);

    /// <summary>Shows the countdown of the room with the remaining time in ms, or hides it.</summary>
    public static void SetRoomDownTime(bool isShow, int time) => Notify("SetRoomDownTime", isShow, time);

    /// <summary>Shows the countdown of a battle script with the remaining time in ms, or hides it.</summary>
    public static void SetCustomDownTime(bool isShow, int time) => Notify("SetCustomDownTime", isShow, time);
}
