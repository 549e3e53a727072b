using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.View;

namespace Frameward.Game.Battle.Levels;

// The arrow that points to a portal out of sight.
public partial class LevelScenePhaseData
{
    private void TipsDirection()
    {
        if (portals.Count > 0 && BattleView.Camera.MainCamera is { } camera && !PortalInFOV(camera))
            CheckDirection(camera);
    }

    private bool PortalInFOV(Camera camera) =>
        portals.Exists(portal => RoomBehind(portal) != null && camera.WorldToViewport(portal.position) is { X: > 0 and < 1, Y: > 0 and < 1 });

    private void CheckDirection(Camera camera)
    {
        var sides = new List<bool>();
        foreach (var portal in portals)
            if (RoomBehind(portal) is { SceneData.isVia: false } && camera.WorldToViewport(portal.position).X is (< 0 or > 1) and var across)
                sides.Add(across < 0);
        if (sides.Count > 0)
            ShowArrow(sides[RandomSource.Int(0, sides.Count - 1)]);
    }

    /// <summary>An exit that comes in the middle of a phase is the way on, also where it leads back.</summary>
    private static void PointTo(LevelRegionData region)
    {
        if (region is LevelBattlePortalData && BattleView.Camera.MainCamera?.WorldToViewport(region.position).X is (< 0 or > 1) and var across)
            ShowArrow(across < 0);
    }

    private static void ShowArrow(bool left)
    {
        if (BattleMain.Instance.Battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle)
            BattleView.Ornament.ShowForwordTip(left);
    }

    private LevelRoomData? RoomBehind(LevelRegionData region) =>
        region is LevelBattlePortalData { regionType: LevelSceneRegionConfigType.BattlePortal } portal ? SceneData.Own.Next((int)portal.To) : null;
}
