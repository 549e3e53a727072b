using Frameward.Game.Battle.States;

namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>The state of a hero, monster or summon.</summary>
public struct BattleActorSyncCheckData() : ISnapshotRecord
{
    public ulong uid;
    public int eIdx;
    public string name = "";
    public int cId;

    /// <summary>
    /// The ids of the skills that the actor has cast since the last snapshot. This is the actor's own list, not a copy, and <see cref="WriteTo"/> clears it.
    /// </summary>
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

    public readonly void WriteTo(SnapshotWriter writer)
    {
        writer.Add("uid"u8, uid);
        writer.Add("eIdx"u8, eIdx);
        writer.Add("name"u8, name);
        writer.Add("cId"u8, cId);
        writer.AddCommaSeparatedNumbers("fs"u8, fs);
        fs?.Clear();
        writer.Add("pos"u8, pos);
        writer.Add("rot"u8, rot);
        writer.Add("scl"u8, scl);
        writer.AddRawText("hdis"u8, hdis);
        writer.AddRawText("lpd"u8, lpd);
        writer.AddEnumName("_as"u8, _as);
        writer.AddFraction("msX"u8, msX);
        writer.AddFraction("msY"u8, msY);
        writer.Add("ch"u8, ch);
        writer.Add("scs"u8, scs);
        writer.Add("_in"u8, _in);
        writer.Add("ics"u8, ics);
        writer.Add("cfis"u8, cfis);
        writer.Add("isAiF"u8, isAiF);
        writer.Add("isAiEnable"u8, isAiEnable);
        writer.Add("cf"u8, cf);
        writer.Add("joyX"u8, joyX);
        writer.Add("joyY"u8, joyY);
        writer.AddRawList("hpStack"u8);
        writer.AddRecord("bcd"u8, bcd);
        writer.AddRecord("ad"u8, ad);
        writer.AddRawList("scsi"u8);
        writer.Add("totalHurt"u8, totalHurt);
        writer.Add("sceneTag"u8, sceneTag);
    }
}
