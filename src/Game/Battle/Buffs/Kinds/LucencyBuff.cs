namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Makes the owner translucent. Has no logic of its own; the effects come from the buff's config.</summary>
public sealed class LucencyBuff : BaseBuff;
