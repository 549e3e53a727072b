namespace Frameward.Game.Battle.Records;

/// <summary>The first line of a client replay file. It identifies the battle and the config tables.</summary>
public sealed class ClientRecordHeader
{
    public int levelId;
    public long battleUid;
    public string? roleName;
    public string? configCheckSum;
    public string? dateStr;
    public ulong roleId;
}
