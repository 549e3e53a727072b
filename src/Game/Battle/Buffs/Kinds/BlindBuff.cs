namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Blinds the owner. The effect consists entirely of the attribute changes that are defined in the buff's config.</summary>
public sealed class BlindBuff : BaseBuff;
