namespace Frameward.Game.Battle.View;

/// <summary>Settings for drop scattering and automatic pickup. Times are in seconds, distances in world units.</summary>
public sealed class BattleDebugProperties : Component
{
    public static float DropItem_ScatterDuration = 0.8f;
    public static float DropItem_ScatterHeight = 2;
    /// <summary>Unused. Automatic pickup uses DropItem_PickTriggerDis instead.</summary>
    public static float DropItem_AutoTriggerDis = 4;
    /// <summary>The maximum distance at which the local player's hero automatically picks up a drop.</summary>
    public static float DropItem_PickTriggerDis = 1;
    /// <summary>Unused.</summary>
    public static float DropItem_FlySpeed = 40;
    /// <summary>Unused. The acceleration of a drop that flies straight to the hero.</summary>
    public static float DropItem_FlyAcc = 0;
    /// <summary>Unused. The distance to the hero at which a flying drop disappears.</summary>
    public static float DropItem_FlyEndDis = 0.1f;
    /// <summary>Unused. The initial speed of any drop that flies to the hero.</summary>
    public static float ShapeSoul_FlySpeed = 0;
    /// <summary>Unused.</summary>
    public static float ShapeSoul_FlyAcc = 0;
    /// <summary>Unused. The initial sideways speed of a drop that flies to the hero along a curve.</summary>
    public static float DropItem_AttachBiasSpeed = 2;
    /// <summary>Unused. The lateral deceleration of a flying drop.</summary>
    public static float DropItem_AttachBiasAcc = 1;
}
