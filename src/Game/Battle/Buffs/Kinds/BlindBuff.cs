namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Blinds the owner through the attribute changes in the buff's config.</summary>
public sealed class BlindBuff : BaseBuff;
