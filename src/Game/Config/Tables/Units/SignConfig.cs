namespace Frameward.Game.Config.Tables.Units;

/// <summary>A mark that battle scripts put on units, with its effects and binding points.</summary>
public sealed class SignConfig
{
    public int id;
    public bool isApiece;
    public string? bornSignBinding;
    public string? bornSign;
    public string? loopSignBinding;
    public string? loopSign;
    public string? endSignBinding;
    public string? endSign;
    public string? heartSignBinding;
    public int pandoraId; // battle script opened with the mark; 0 = none
}

public sealed class SignsConfig : KeyedTable<SignConfig>
{
    protected override string RepeatedMessage => "id repeated in {0} index:{1}: ";
}
