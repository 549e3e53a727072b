using Frameward.Game.Battle.States;

namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>The state of a hero, monster or summon.</summary>
public struct BattleActorSyncCheckData() : ISnapshotRecord
{
    public ulong uid;
    public int eIdx;
    public string name = "";
    public int cId;

    /// <summary>The skills cast since the last record: the actor's own list, which is emptied when it is written.</summary>
    public List<int>? fs;

    public FVector3 pos;
    public FVector3 rot;
    public FVector3 scl;
    public ReadOnlyMemory<byte> hdis;
    public ReadOnlyMemory<byte> lpd;
    public ACTION_STATE _as;
    public FFactor msX;
    public FFactor msY;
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
    public BuffControlSyncData? bcd;
    public BattleAttrSyncData? ad;
    public long totalHurt;
    public int sceneTag;

    public readonly void WriteTo(SnapshotWriter to)
    {
        to.Add("uid"u8, uid);
        to.Add("eIdx"u8, eIdx);
        to.Add("name"u8, name);
        to.Add("cId"u8, cId);
        to.AddJoined("fs"u8, fs);
        fs?.Clear();
        to.Add("pos"u8, pos);
        to.Add("rot"u8, rot);
        to.Add("scl"u8, scl);
        to.AddText("hdis"u8, hdis);
        to.AddText("lpd"u8, lpd);
        to.AddName("_as"u8, _as);
        to.AddRatio("msX"u8, msX);
        to.AddRatio("msY"u8, msY);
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
        to.AddList("hpStack"u8);
        to.AddRecord("bcd"u8, bcd);
        to.AddRecord("ad"u8, ad);
        to.AddList("scsi"u8);
        to.Add("totalHurt"u8, totalHurt);
        to.Add("sceneTag"u8, sceneTag);
    }
}
