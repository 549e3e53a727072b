using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Skills;

/// <summary>A skill that a player has learned and equipped for the battle, and its level.</summary>
public sealed class BattleSkillData(SkillConfig config)
{
    public int BaseSkillId { get; } = config.initialId;
    public int CurSkillId { get; } = config.id;
    public SkillConfig? Config { get; private set; } = config;

    public int GetLevel() => Config?.level ?? -1;

    public void Dispose() => Config = null;
}
