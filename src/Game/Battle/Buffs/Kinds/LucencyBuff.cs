namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Makes the owner translucent. All of its effects are defined by the configuration.</summary>
public sealed class LucencyBuff : BaseBuff;
