namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Blinds the owner. All of its effects are defined by the configuration.</summary>
public sealed class BlindBuff : BaseBuff;
