namespace Frameward.Game.Shell.LuaHost;

// What only some kinds of battle show.
public static partial class GameLuaBridge
{
    // Players against players, and the abyss

    /// <summary>A round between players begins: the views start afresh.</summary>
    public static void ResetPvpUIData() => Notify("ResetPvpUIData");

    /// <summary>A round between two teams is over: 1 when the red one has won, 2 when the blue one has, else 0.</summary>
    public static void Pvp3RoundResult(int result) => Notify("Pvp3RoundResult", result);

    /// <summary>Those who watch may vote for a buff in so many ms. The camp is that of their side.</summary>
    public static void ShowSupportBuff(int buffId, int time, int camp) => Notify("ShowSupportBuff", buffId, time, camp);

    /// <summary>The vote for the buff runs for so many ms.</summary>
    public static void StartSupportBuff(int time) => Notify("StartSupportBuff", time);

    /// <summary>The vote for the buff is over: 1 when the red team gets it, 2 when the blue one does, else 0, and for how many ms.</summary>
    public static void SnatchBuffResult(int result, int buffId, int time, bool bSelfInBattle) =>
        Notify("SnatchBuffResult", result, buffId, time, bSelfInBattle);

    /// <summary>The vote for the buff is over and its result was shown.</summary>
    public static void HideSupportBuff() => Notify("HideSupportBuff");

    /// <summary>How far the vote leans to the red team, from -1 to 1.</summary>
    public static void GetOtherSupport(float percent) => Notify("GetOtherSupport", percent);

    /// <summary>The energy of a side in the tavern: its line of so many, and its beans.</summary>
    public static void UpdateTavrenEnergy(ulong roleId, int currLine, int maxLine, int bean) =>
        Notify("UpdateTavrenEnergy", roleId, currLine, maxLine, bean);

    /// <summary>Which of the tavern's special skills can be cast, slot by slot.</summary>
    public static void UpdateTavrenSkillStatus(List<int> slotIds, List<bool> statusList) =>
        Notify("UpdateTavrenSkillStatus", EventArg.FromObject(slotIds), EventArg.FromObject(statusList));

    /// <summary>The bosses of the conference, as JSON.</summary>
    public static void ShowPromotionViewWithData(string? listMonsterId) => Notify("ShowPromotionViewWithData", listMonsterId);

    /// <summary>A player waits in the portal to the next run, or no longer.</summary>
    public static void ShowShenYuanAgainTip(bool isShow, string? roleName) => Notify("ShowShenYuanAgainTip", isShow, roleName);

    /// <summary>Enough players wait in the portal to the next run, which begins in so many seconds, or no longer.</summary>
    public static void ShowShenYuanAgainSelect(bool isShow, int second) => Notify("ShowShenYuanAgainSelect", isShow, second);

    /// <summary>After this battle the next run begins by itself.</summary>
    public static void SetGameCityAutoShengYuan(bool isAuto) => Notify("SetAutoShengYuan", isAuto);

    /// <summary>The training is over. Without an argument the player has ended it; else it tells whether the numbers are still to be shown.</summary>
    public static void PracticeOver() => Notify("PracticeOver");

    /// <summary>The training is over. Without an argument the player has ended it; else it tells whether the numbers are still to be shown.</summary>
    public static void PracticeOver(bool isReportDue) => Notify("PracticeOver", isReportDue);

    // Mini-games and count-downs of battle scripts

    /// <summary>Shows a count-down of so many seconds.</summary>
    public static void ShowCountDownRaid(int countTime) => Notify("ShowCountDownRaid", countTime);

    /// <summary>Only scripts call it, through PandoraSystem.</summary>
    public static void ShowCountTimeWoodenMan(string? uid, int totalTime, bool isShow) => Notify("ShowCountTimeWoodenMan", uid, totalTime, isShow);

    /// <summary>Only scripts call it, through PandoraSystem.</summary>
    public static void UpdateWoodenMan(string? uid, int num) => Notify("UpdateWoodenMan", uid, num);

    /// <summary>Only scripts call it, through PandoraSystem.</summary>
    public static void ShowNeedBallColor(string? uid, int totalTime, int idx) => Notify("ShowNeedBallColor", uid, totalTime, idx);

    /// <summary>Only scripts call it, through PandoraSystem.</summary>
    public static void ShowNeedBallColorEffect(string? uid, bool finish, int time) => Notify("ShowNeedBallColorEffect", uid, finish, time);

    /// <summary>Only scripts call it, through PandoraSystem.</summary>
    public static void HideNeedBallColor(string? uid) => Notify("HideNeedBallColor", uid);

    /// <summary>Only scripts call it, through PandoraSystem.</summary>
    public static void ShowClickRemoveBearUI(int totaleTime) => Notify("ShowClickRemoveBearUI", totaleTime);

    /// <summary>Only scripts call it, through PandoraSystem.</summary>
    public static void HideClickRemoveBearUI() => Notify("HideClickRemoveBearUI");

    /// <summary>Only scripts call it, through PandoraSystem.</summary>
    public static void UpdateClickRemoveBearUI(int progress, int totale) => Notify("UpdateClickRemoveBearUI", progress, totale);

    /// <summary>Only scripts call it, through PandoraSystem.</summary>
    public static void IsSuccClickRemoveBear(bool isSucc) => Notify("IsSuccClickRemoveBear", isSucc);

    /// <summary>Nothing calls it.</summary>
    public static void ShowTimeSpaceGateUI(int totaleTime) => Notify("ShowTimeSpaceGateUI", totaleTime);

    /// <summary>Only scripts call it, through PandoraSystem.</summary>
    public static void UpdateTimeSpaceGateUI(string? uid, int progress, int totaleTime) => Notify("UpdateTimeSpaceGateUI", uid, progress, totaleTime);

    /// <summary>Only scripts call it, through PandoraSystem.</summary>
    public static void UpdateTimeUICountdown(string? uid, bool isShow, int progress, int totaleTime, string? info, int idx) =>
        Notify("UpdateTimeUICountdown", uid, isShow, progress, totaleTime, info, idx);

    /// <summary>Shows the room's clock, with so many ms left, or hides it.</summary>
    public static void SetRoomDownTime(bool isShow, int time) => Notify("SetRoomDownTime", isShow, time);

    /// <summary>Shows a clock of a script's own, with so many ms left, or hides it.</summary>
    public static void SetCustomDownTime(bool isShow, int time) => Notify("SetCustomDownTime", isShow, time);
}
