namespace Frameward.Game.Battle.Records;

/// <summary>The first line of a client's record: whose battle it was, and on which tables.</summary>
public sealed class ClientRecordHeader
{
    public int levelId;
    public long battleUid;
    public string? roleName;
    public string? configCheckSum;
    public string? dateStr;
    public ulong roleId;
}
