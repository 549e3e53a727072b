namespace Frameward.Game.Config.Tables.Skills;

public partial class BattleEffectConfig
{
    public partial class DamageEffect
    {
    }
    public partial class HitEffect
    {
    }
}

public partial class BattleEffectsConfig : ConfigContainer
{
}

public enum HIT_OUTPUT_TYPE
{
    DAMAGE = 0,
    REINFORCE = 1,
}

public enum EFFECT_TARGET_TYPE
{
    None = 0,
    Enmey = 1,
    Friend = 2,
    AllFriend = 3,
    FriendWithoutMaster = 4,
    EnemyOnlyMaster = 5,
}
