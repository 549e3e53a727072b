namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>The state of a hero, monster or summon.</summary>
public sealed class BattleActorSyncCheckData : BaseSyncData
{
    public ulong uid;
    public int eIdx;
    public string name = "";
    public int cId;
    public string fs = "";
    public string? pos;
    public string? rot;
    public string? scl;
    public string hdis = "";
    public string lpd = "";
    public string? _as;
    public string? msX;
    public string? msY;
    public long ch;
    public int scs;
    public int _in = -1;
    public int ics = -1;
    public int cfis = -1;
    public bool isAiF;
    public int isAiEnable = -1;
    public int cf = -1;
    public int joyX;
    public int joyY;
    public List<string> hpStack = [];
    public BuffControlSyncData? bcd;
    public BattleAttrSyncData? ad;
    public List<string> scsi = [];
    public long totalHurt;
    public int sceneTag;

    public override void WriteTo(SnapshotWriter to)
    {
        to.Add("uid"u8, uid);
        to.Add("eIdx"u8, eIdx);
        to.Add("name"u8, name);
        to.Add("cId"u8, cId);
        to.Add("fs"u8, fs);
        to.Add("pos"u8, pos);
        to.Add("rot"u8, rot);
        to.Add("scl"u8, scl);
        to.Add("hdis"u8, hdis);
        to.Add("lpd"u8, lpd);
        to.Add("_as"u8, _as);
        to.Add("msX"u8, msX);
        to.Add("msY"u8, msY);
        to.Add("ch"u8, ch);
        to.Add("scs"u8, scs);
        to.Add("_in"u8, _in);
        to.Add("ics"u8, ics);
        to.Add("cfis"u8, cfis);
        to.Add("isAiF"u8, isAiF);
        to.Add("isAiEnable"u8, isAiEnable);
        to.Add("cf"u8, cf);
        to.Add("joyX"u8, joyX);
        to.Add("joyY"u8, joyY);
        to.Add("hpStack"u8, hpStack);
        to.Add("bcd"u8, bcd);
        to.Add("ad"u8, ad);
        to.Add("scsi"u8, scsi);
        to.Add("totalHurt"u8, totalHurt);
        to.Add("sceneTag"u8, sceneTag);
    }
}
