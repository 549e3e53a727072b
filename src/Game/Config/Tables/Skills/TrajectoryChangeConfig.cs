namespace Frameward.Game.Config.Tables.Skills;

/// <summary>Changes the looks and effects of projectiles.</summary>
public sealed class TrajectoryChangeConfig
{
    public int id;
    public string? prefabName;
    public EffectId[]? effectIds;
    public string? effectRes;
    public int[]? skills; // initialId of the skills whose projectiles change
    public int count; // projectiles changed

    /// <summary>One battle effect in place of another.</summary>
    public sealed class EffectId
    {
        public int sourceEffectId;
        public int targetEffectId;
    }
}

public partial class TrajectoryChangesConfig : ConfigContainer
{
}
