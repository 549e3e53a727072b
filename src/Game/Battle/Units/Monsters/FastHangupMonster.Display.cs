namespace Frameward.Game.Battle.Units.Monsters;

// Contains the unused animation in which the monster flies away from the hero.
public partial class FastHangupMonster
{
    private void PlayFlyAwayAnimation(int height)
    {
        if (Avatar.m_RootTransform is not { } root)
            return;
        var start = root.WorldPosition;
        Tweens.MoveAlong(root, [start + new Vec3(2, height, 0)], height / 5f).SetEase(Ease.OutCircle)
            .Then(Tweens.MoveAlong(root, [start + new Vec3(4, 0, 0)], height / 6f).SetEase(Ease.InSine));
    }
}
