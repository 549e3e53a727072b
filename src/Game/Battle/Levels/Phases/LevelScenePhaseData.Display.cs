using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.View;

namespace Frameward.Game.Battle.Levels;

// Shows an arrow at the edge of the screen that points to an off-screen portal.
public partial class LevelScenePhaseData
{
    private void TipsDirection()
    {
        if (portals.Count > 0 && BattleView.Camera.MainCamera is { } camera && !PortalInFOV(camera))
            CheckDirection(camera);
    }

    /// <summary>Returns whether the camera shows a portal to a room that the party has not completed.</summary>
    private bool PortalInFOV(Camera camera) =>
        portals.Exists(portal => GetPortalDestinationRoom(portal) is { SceneData.isVia: false }
            && camera.WorldToViewport(portal.position) is { X: > 0 and < 1, Y: > 0 and < 1 });

    private void CheckDirection(Camera camera)
    {
        var isLeftByPortal = new List<bool>();
        foreach (var portal in portals)
            if (GetPortalDestinationRoom(portal) is { SceneData.isVia: false } && camera.WorldToViewport(portal.position).X is (< 0 or > 1) and var viewportX)
                isLeftByPortal.Add(viewportX < 0);
        if (isLeftByPortal.Count > 0)
            ShowDirectionArrow(isLeftByPortal[NonDeterministicRandom.Int(0, isLeftByPortal.Count - 1)]);
    }

    /// <summary>
    /// Shows an arrow if a new portal is off-screen. Unlike <see cref="CheckDirection"/>, this includes portals to completed rooms. Destinations for AI-controlled
    /// heroes only get an arrow if the player has to change the scene layer to find the remaining enemies.
    /// </summary>
    private static void ShowArrowIfPortalIsOffScreen(LevelRegionData region)
    {
        if (region is LevelBattlePortalData
            && (region.regionType != LevelSceneRegionConfigType.HangupPortal || Scene.AreEnemiesOnlyInHiddenLayer())
            && BattleView.Camera.MainCamera?.WorldToViewport(region.position).X is (< 0 or > 1) and var viewportX)
            ShowDirectionArrow(viewportX < 0);
    }

    private static void ShowDirectionArrow(bool isLeft)
    {
        if (BattleMain.Instance.Battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle)
            BattleView.Ornament.ShowForwordTip(isLeft);
    }

    private LevelRoomData? GetPortalDestinationRoom(LevelRegionData region) =>
        region is LevelBattlePortalData { regionType: LevelSceneRegionConfigType.BattlePortal } portal ? SceneData.Own.GetNeighbour((int)portal.To) : null;
}
