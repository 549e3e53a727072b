namespace Frameward.Game.Battle.View;

/// <summary>Settings for the scatter and flight animations of drops, in seconds and world units.</summary>
public sealed class BattleDebugProperties : Component
{
    public static float DropItem_ScatterDuration = 0.8f;
    public static float DropItem_ScatterHeight = 2;
    public static float DropItem_AutoTriggerDis = 4;
    public static float DropItem_PickTriggerDis = 1;
    public static float DropItem_FlySpeed = 40;
    public static float DropItem_FlyAcc = 0;
    public static float DropItem_FlyEndDis = 0.1f;
    public static float ShapeSoul_FlySpeed = 0;
    public static float ShapeSoul_FlyAcc = 0;
    public static float DropItem_AttachBiasSpeed = 2;
    public static float DropItem_AttachBiasAcc = 1;
}
