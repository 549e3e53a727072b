namespace Frameward.App.Tests.Display;

// Checks the camera, the music and the shared battle UI.
internal sealed partial class DisplayChecker
{
    private static int CountBuffIcons(SceneObject bar) => bar.Find("Below/Icons/Buffs")!.Children.Count(icon => icon.Active);

    private static bool MatchesBoss(SceneObject bar, BattleMonster boss)
    {
        double filled = GetFraction(boss.UnitData.Attr!.HP, boss.UnitData.Attr.GetMaxHp()) * Math.Max(1, boss.UnitData.hpNum);
        int icons = boss.BuffController.GetAllBuffs().Where(buff => buff is { IsActive: true, HasIcon: true })
            .Where(buff => Content.LoadBuffIcon(buff.configId, buff.skillId) != null).DistinctBy(buff => buff.configId).Count();
        return IsNear((float)(filled - Math.Max(0, Math.Ceiling(filled) - 1)), GetFillAmount(bar, "Hp/Fill"), 0.04f) && CountBuffIcons(bar) == icons;
    }

    private void CheckCameraAndMusic()
    {
        bool isNormal = !_camera.HideBackground && _camera.BackgroundImage == null && BattleView.Camera.Type == CameraFollowType.Limit && Clock.TimeScale == 1;
        Check(isNormal, "black screen, slow motion or wrong camera type for too long", 8000);
        if (BattleView.Followed is { } followed && GetIdleMs(followed) > 3000)
        {
            var at = _camera.WorldToViewport(followed.Avatar.m_RootTransform!.WorldPosition);
            Check(at.X is > 0.05f and < 0.95f && at.Y is > 0.05f and < 0.8f, "the followed unit is not in the camera's view",
                numbers: $"{Format(at.X)} {Format(at.Y)}");
            Check(IsNear(_camera.Object.EulerAngles.Y, 0) && IsNear(_camera.Object.EulerAngles.Z, 0), "the camera is turned", 2500);
        }
        foreach (var seen in RenderList.Effects.Select(view => view.Object).Concat(RenderList.Models.Select(view => view.Object)))
            if (!_camera.HideBackground && (_camera.CullingMask & 1u << seen.Layer) == 0)
                Check(false, $"{seen.Name} plays on the layer {Layers.GetName(seen.Layer)}, which is not drawn", 300);
        Check(AudioManager.Instance.GetAudioSource(GameMain.Instance!.Object)!.IsPlaying, "no music", 5000);
    }

    private void CheckSharedBattleUi(SceneObject top)
    {
        Check(!top.Find("Warning")!.Active && !top.Find("Interaction")!.Active, "the warning of a boss, or the bar of a chest", 6000);
        if (_scene.MainActor is { } localHero && !ClientPlayer.IsPvp)
        {
            int markers = top.Find("Markers")!.Children.Count(marker => marker.Active), away = _scene.GetAllMonster().Count(IsOffScreen);
            Check(markers == away, "markers of enemies", 900, $"{markers} for {away}");

            bool IsOffScreen(BattleMonster monster) =>
                monster.IsAlive() && monster.monsterType != MONSTER_TYPE.Invisible && monster.IsEnemy(localHero) && _scene.IsInVisibleLayer(monster)
                && _camera.WorldToViewport(monster.Avatar.m_RootTransform!.WorldPosition + Vec3.Up) is not { X: >= 0 and <= 1, Y: >= 0 and <= 1 };
        }
        var bosses = _scene.GetAllMonster().FindAll(monster => monster.IsAlive()
            && (monster.monsterType == MONSTER_TYPE.Boss || monster.IsNonBossWithBossBar()));
        var bars = top.Find("Bosses")!.Children.Where(bar => bar.Active).ToList();
        Check(bars.Count == Math.Min(bosses.Count, 1), $"{bars.Count} bars of bosses", 4000);
        if (bars.Count == 1 && bosses.Count > 0)
            Check(bosses.Exists(boss => MatchesBoss(bars[0], boss)), "bar of a boss", 1500,
                $"{Format(GetFillAmount(bars[0], "Hp/Fill"))}, {CountBuffIcons(bars[0])} icons");
    }
}
