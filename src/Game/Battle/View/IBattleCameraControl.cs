namespace Frameward.Game.Battle.View;

public partial interface IBattleCameraControl
{
}

public enum CameraFollowType
{
    Limit = 1,
    Free = 5,
    EffectLimit = 6,
    Matter = 8,
}

public partial class BattleCameraShakeData
{
}
