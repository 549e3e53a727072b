namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Blindness. Its attributes and disabled abilities are fully defined by the configuration.</summary>
public sealed class BlindBuff : BaseBuff;
