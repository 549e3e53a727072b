using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Skills;

/// <summary>A skill on a player's skill page, at the level that the player has learned. Level changes during a battle do not change this data.</summary>
public sealed class BattleSkillData(SkillConfig config)
{
    /// <summary>The id that all levels of the skill share. If CurSkillId has the same value, the player has not learned the skill yet.</summary>
    public int BaseSkillId { get; } = config.initialId;
    public int CurSkillId { get; } = config.id;
    public SkillConfig? Config { get; private set; } = config;

    /// <summary>Unused. Returns the player's level in this skill, or -1 after Dispose.</summary>
    public int GetLevel() => Config?.level ?? -1;

    public void Dispose() => Config = null;
}
