namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Blinds the owner. Needs no code, because the buff's config defines the attribute changes, such as a lower hit rate.</summary>
public sealed class BlindBuff : BaseBuff;
