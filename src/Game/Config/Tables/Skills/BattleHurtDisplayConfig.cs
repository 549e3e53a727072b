namespace Frameward.Game.Config.Tables.Skills;

/// <summary>Effect and sound of a hit, by what the victim is casting and by the hit. 0 stands for any.</summary>
public sealed class BattleHurtDisplayConfig
{
    public int BeAttackerSkillId;
    public int attackerEffectlId;
    public HitEffect? hitEffect;
    public int hitSound; // AudioConfig; 0 = none

    /// <summary>Effect on the victim.</summary>
    public sealed class HitEffect
    {
        public string? res;
        public int lifeTime; // ms
        public string? bindDot; // empty = chest, "orign" = the model's root
    }
}

public partial class BattleHurtDisplaysConfig : ConfigContainer
{
}
