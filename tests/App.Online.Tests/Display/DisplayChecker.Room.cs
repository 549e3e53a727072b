namespace Frameward.App.Tests.Display;

// Checks the camera, the music and the shared battle UI.
internal sealed partial class DisplayChecker
{
    private static int CountBuffIcons(SceneObject bar) => bar.Find("Below/Icons/Buffs")!.Children.Count(icon => icon.Active);

    private static bool MatchesBoss(SceneObject bar, BattleMonster boss)
    {
        double filled = GetFraction(boss.UnitData.Attr!.HP, boss.UnitData.Attr.GetMaxHp()) * Math.Max(1, boss.UnitData.hpNum);
        int icons = boss.BuffController.GetAllBuffs().Where(buff => buff is { IsActive: true, HasIcon: true })
            .Where(buff => GameApi.LoadBuffIcon(buff.configId, buff.skillId) != null).DistinctBy(buff => buff.configId).Count();
        return IsNear((float)(filled - Math.Max(0, Math.Ceiling(filled) - 1)), GetFillAmount(bar, "Hp/Fill"), 0.04f) && CountBuffIcons(bar) == icons;
    }

    private void CheckCameraAndMusic()
    {
        bool isNormal = !_camera.ReplaceBackground && _camera.BackgroundImage == null && BattleView.Camera.Type == CameraFollowType.Limit
            && Clock.TimeScale == 1;
        Check(isNormal, "a black screen, slow motion or the wrong camera type lasts too long", 8000);
        if (BattleView.Followed is { } followed && GetIdleMs(followed) > 3000)
        {
            var at = _camera.WorldToViewport(followed.Avatar.m_RootTransform!.WorldPosition);
            Check(at.X is > 0.05f and < 0.95f && at.Y is > 0.05f and < 0.8f, "the followed unit is not in the camera's view",
                numbers: $"{Format(at.X)} {Format(at.Y)}");
            Check(IsNear(_camera.SceneObject.EulerAngles.Y, 0) && IsNear(_camera.SceneObject.EulerAngles.Z, 0), "the camera is still rotated", 2500);
        }
        foreach (var seen in RenderRegistry.Effects.Select(view => view.SceneObject).Concat(RenderRegistry.Models.Select(view => view.SceneObject)))
            if (!_camera.ReplaceBackground && (_camera.CullingMask & 1u << seen.Layer) == 0)
                Check(false, $"{seen.Name} is on the layer {Layers.GetName(seen.Layer)}, which the camera does not draw", 300);
        Check(AudioManager.Instance.GetAudioSource(GameMain.Instance!.SceneObject)!.IsPlaying, "no music is playing", 5000);
    }

    private void CheckBattleOverlay(SceneObject top)
    {
        Check(!top.Find("Warning")!.Active && !top.Find("Interaction")!.Active, "a boss warning or an interaction bar stays visible for too long", 6000);
        if (_scene.MainActor is { } localHero && !ClientPlayer.IsPvp)
        {
            int markers = top.Find("Markers")!.Children.Count(marker => marker.Active), away = _scene.GetAllMonster().Count(IsOffScreen);
            Check(markers == away, "the number of markers for off-screen enemies is wrong", 900, $"{markers}, expected {away}");

            bool IsOffScreen(BattleMonster monster) =>
                monster.IsAlive() && monster.monsterType != MONSTER_TYPE.Invisible && monster.IsEnemy(localHero) && _scene.IsInVisibleLayer(monster)
                && _camera.WorldToViewport(monster.Avatar.m_RootTransform!.WorldPosition + Vec3.Up) is not { X: >= 0 and <= 1, Y: >= 0 and <= 1 };
        }
        var bosses = _scene.GetAllMonster().FindAll(monster => monster.IsAlive()
            && (monster.monsterType == MONSTER_TYPE.Boss || monster.IsNonBossWithBossBar()));
        var bars = top.Find("Bosses")!.Children.Where(bar => bar.Active).ToList();
        Check(bars.Count == Math.Min(bosses.Count, 1), $"{bars.Count} boss bars are shown", 4000, $"for {bosses.Count} bosses");
        if (bars.Count == 1 && bosses.Count > 0)
            Check(bosses.Exists(boss => MatchesBoss(bars[0], boss)), "the boss bar shows the wrong HP or buffs", 1500,
                $"{Format(GetFillAmount(bars[0], "Hp/Fill"))}, {CountBuffIcons(bars[0])} icons");
    }
}
