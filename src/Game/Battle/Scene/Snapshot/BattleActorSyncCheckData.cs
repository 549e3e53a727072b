using Frameward.Game.Battle.States;

namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>The state of a hero, monster or summon.</summary>
public struct BattleActorSyncCheckData() : ISnapshotRecord
{
    /// <summary>The uid of the hero's player, or the id that the server assigned to the monster. 0 for summoned units.</summary>
    public ulong uid;
    public int eIdx;
    /// <summary>The name of a hero or monster, or the config id of a summon (empty for a BattleAttractSummon).</summary>
    public string name = "";
    /// <summary>The config id of a monster. 0 for heroes and summons.</summary>
    public int cId;

    /// <summary>
    /// The ids of the skills that the actor has cast since the last snapshot. This is the actor's own list, not a copy, and <see cref="WriteTo"/> clears it.
    /// </summary>
    public List<int>? fs;

    public FVector3 pos;
    public FVector3 rot;
    public FVector3 scl;
    /// <summary>All knockback displacements of the monster so far, as text.</summary>
    public ReadOnlyMemory<byte> hdis;
    /// <summary>The remaining knockback distances as text, one per entry in hdis.</summary>
    public ReadOnlyMemory<byte> lpd;
    public ACTION_STATE _as;
    /// <summary>The x velocity gained from a jump or a launching hit. Excludes walking and running.</summary>
    public FFactor msX;
    public FFactor msY;
    public long ch;
    /// <summary>The id of the skill that created the monster, or 0.</summary>
    public int scs;
    /// <summary>Unused. Always -1.</summary>
    public int _in = -1;
    /// <summary>
    /// The id of the last skill that the monster's AI tried to select since the previous snapshot, or a negative number if there is none. Only set for
    /// invisible monsters.
    /// </summary>
    public int ics = -1;
    /// <summary>Whether the monster could cast the skill identified by <see cref="ics"/>: 1 = yes, 0 = no, -1 = not checked.</summary>
    public int cfis = -1;
    /// <summary>Whether the AI of an invisible monster has tried to select a skill since the previous snapshot.</summary>
    public bool isAiF;
    /// <summary>Whether the AI of an invisible monster is enabled: 1 = yes, 0 = no. Always -1 for other actors.</summary>
    public int isAiEnable = -1;
    /// <summary>For an invisible monster, the logic frame in which a skill created the monster. -1 for all other actors.</summary>
    public int cf = -1;
    /// <summary>The x-axis value of the aiming stick.</summary>
    public int joyX;
    /// <summary>The y-axis value of the aiming stick.</summary>
    public int joyY;
    public BuffControlSyncData? bcd;
    public BattleAttrSyncData? ad;
    /// <summary>The damage that the hero has dealt, not received. Always 0 for monsters and summons.</summary>
    public long totalHurt;
    /// <summary>The scene layer of the actor: 1, 2, or 0 for both. Actors in different layers of a room cannot see or attack each other.</summary>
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
