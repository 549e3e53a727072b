namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Blinds the owner. Has no logic of its own; the effects come from the buff's config.</summary>
public sealed class BlindBuff : BaseBuff;
