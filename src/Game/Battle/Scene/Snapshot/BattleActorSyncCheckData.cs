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
    public string[] hpStack = [];
    public BuffControlSyncData? bcd;
    public BattleAttrSyncData? ad;
    public string[] scsi = [];
    public long totalHurt;
    public int sceneTag;
}
