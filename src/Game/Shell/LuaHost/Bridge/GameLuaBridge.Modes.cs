namespace Frameward.Game.Shell.LuaHost;

// What only some kinds of battle show.
public static partial class GameLuaBridge
{
    // Players against players, and the abyss
    public static void ResetPvpUIData() => Notify("ResetPvpUIData");
    public static void Pvp3RoundResult(int result) => Notify("Pvp3RoundResult", result);
    public static void ShowSupportBuff(int buffId, int time, int camp) => Notify("ShowSupportBuff", buffId, time, camp);
    public static void StartSupportBuff(int time) => Notify("StartSupportBuff", time);

    public static void SnatchBuffResult(int result, int buffId, int time, bool bSelfInBattle) =>
        Notify("SnatchBuffResult", result, buffId, time, bSelfInBattle);

    public static void HideSupportBuff() => Notify("HideSupportBuff");
    public static void GetOtherSupport(float percent) => Notify("GetOtherSupport", percent);

    public static void UpdateTavrenEnergy(ulong roleId, int currLine, int maxLine, int bean) =>
        Notify("UpdateTavrenEnergy", roleId, currLine, maxLine, bean);

    public static void UpdateTavrenSkillStatus(List<int> slotIds, List<bool> statusList) =>
        Notify("UpdateTavrenSkillStatus", EventArg.Of(slotIds), EventArg.Of(statusList));

    public static void ShowPromotionViewWithData(string? listMonsterId) => Notify("ShowPromotionViewWithData", listMonsterId);
    public static void ShowShenYuanAgainTip(bool isShow, string? roleName) => Notify("ShowShenYuanAgainTip", isShow, roleName);
    public static void ShowShenYuanAgainSelect(bool isShow, int second) => Notify("ShowShenYuanAgainSelect", isShow, second);
    public static void SetGameCityAutoShengYuan(bool isAuto) => Notify("SetAutoShengYuan", isAuto);

    // Mini-games and count-downs of battle scripts
    public static void ShowCountDownRaid(int countTime) => Notify("ShowCountDownRaid", countTime);
    public static void ShowCountTimeWoodenMan(string? uid, int totalTime, bool isShow) => Notify("ShowCountTimeWoodenMan", uid, totalTime, isShow);
    public static void UpdateWoodenMan(string? uid, int num) => Notify("UpdateWoodenMan", uid, num);
    public static void ShowNeedBallColor(string? uid, int totalTime, int idx) => Notify("ShowNeedBallColor", uid, totalTime, idx);
    public static void ShowNeedBallColorEffect(string? uid, bool finish, int time) => Notify("ShowNeedBallColorEffect", uid, finish, time);
    public static void HideNeedBallColor(string? uid) => Notify("HideNeedBallColor", uid);
    public static void ShowClickRemoveBearUI(int totaleTime) => Notify("ShowClickRemoveBearUI", totaleTime);
    public static void HideClickRemoveBearUI() => Notify("HideClickRemoveBearUI");
    public static void UpdateClickRemoveBearUI(int progress, int totale) => Notify("UpdateClickRemoveBearUI", progress, totale);
    public static void IsSuccClickRemoveBear(bool isSucc) => Notify("IsSuccClickRemoveBear", isSucc);
    public static void ShowTimeSpaceGateUI(int totaleTime) => Notify("ShowTimeSpaceGateUI", totaleTime);
    public static void UpdateTimeSpaceGateUI(string? uid, int progress, int totaleTime) => Notify("UpdateTimeSpaceGateUI", uid, progress, totaleTime);

    public static void UpdateTimeUICountdown(string? uid, bool isShow, int progress, int totaleTime, string? info, int idx) =>
        Notify("UpdateTimeUICountdown", uid, isShow, progress, totaleTime, info, idx);

    public static void SetRoomDownTime(bool isShow, int time) => Notify("SetRoomDownTime", isShow, time);
    public static void SetCustomDownTime(bool isShow, int time) => Notify("SetCustomDownTime", isShow, time);
}
