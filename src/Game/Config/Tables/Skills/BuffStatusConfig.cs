namespace Frameward.Game.Config.Tables.Skills;

/// <summary>Defines what happens when a buff is added to a unit that already has a buff of a certain type.</summary>
public sealed class BuffStatusConfig
{
    public int id; // BUFF_TYPE of the existing buff
    public Status?[]? statuss; // types without an entry are rejected

    /// <summary>Defines how a newly added buff interacts with a buff that the unit already has.</summary>
    public sealed class Status
    {
        [RefersTo(typeof(BuffStatusConfig))] public int type; // BUFF_TYPE of the added buff
        [RefersTo(typeof(BUFF_ADDITION_STATUS))] public int value;
        [RefersTo(typeof(BUFF_COEXIT_TYPE), WhenField = nameof(value), WhenValue = BUFF_ADDITION_STATUS.Normal)]
        [RefersTo(typeof(BUFF_OVERLAY_TYPE), WhenField = nameof(value), WhenValue = BUFF_ADDITION_STATUS.Overlay)]
        public int subValue;
        [RefersTo(typeof(BUFF_COEXIT_ONE_TYPE))] public int enableValue;
    }
}

/// <summary>The table of rules for adding a buff to a unit that already has another buff.</summary>
public sealed class BuffStatussConfig : KeyedTable<BuffStatusConfig>
{
    private readonly Dictionary<int, Dictionary<int, (BUFF_ADDITION_STATUS status, int subValue, int enableValue)>> statusDictionary = [];

    /// <summary>Returns how a new buff interacts with an existing one. By default, the new buff is rejected.</summary>
    public (BUFF_ADDITION_STATUS status, int subValue, int enableValue) CheckAddition(BUFF_TYPE exist, BUFF_TYPE add)
    {
        if (!statusDictionary.TryGetValue((int)exist, out var row) && GetData((int)exist) != null)
            row = statusDictionary[(int)exist];
        return row != null && row.TryGetValue((int)add, out var outcome) ? outcome : default;
    }

    public override void Dispose()
    {
        base.Dispose();
        statusDictionary.Clear();
    }

    protected override void AddRow(BuffStatusConfig row)
    {
        base.AddRow(row);
        var outcomes = statusDictionary[row.id] = [];
        foreach (var status in row.statuss ?? [])
            if (status != null)
                outcomes[status.type] = ((BUFF_ADDITION_STATUS)status.value, status.subValue, status.enableValue);
    }
}

public enum BUFF_ADDITION_STATUS
{
    None = 0,
    Normal = 1,
    Cover = 2,
    Overlay = 3,
}

public enum BUFF_COEXIT_TYPE
{
    None = 0,
    CoexitAll = 1,
    CoexitOne = 2,
}

public enum BUFF_OVERLAY_TYPE
{
    None = 0,
    ValueNoneTime = 1,
    ValueNewTime = 2,
    NewTime = 3,
}

public enum BUFF_COEXIT_ONE_TYPE
{
    None = 0,
    Old = 1,
    New = 2,
    HighLv = 3,
    Attr = 4,
}

public enum BUFF_COEXISTONE_ATTRCOMPARE_TYPE
{
    Attr = 1,
    BattleEffectAttrDamageRate = 2,
}
