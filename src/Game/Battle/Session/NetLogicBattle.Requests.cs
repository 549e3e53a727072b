namespace Frameward.Game.Battle.Session;

public partial class NetLogicBattle
{
    public void C2S_StartFrameDungeon() => ClientPlayer.IsFinishSendStartFrame = true;

    public void C2S_ReqFrameSync(FrameSyncCmd cmd) { }
    public void C2S_BattleFeedback(string? pro, string? desc, string? appVer, string? resVer) { }
    public void C2S_KillMonsterReqNet(ulong uid, bool isMustKill) { } // UNBUILT
}
