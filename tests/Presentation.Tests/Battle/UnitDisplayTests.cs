namespace Frameward.Presentation.Tests.Battle;

public class UnitDisplayTests
{
    [Fact]
    public void ElementsStandInTheirOrderAndGoWhenTheirTimeIsOver()
    {
        var theatre = new Theatre();
        var monster = theatre.Arena.Monster(Theatre.Barkling, 7);
        foreach (var type in Enum.GetValues<HUD_TYPE>())
            Assert.False(monster.GetHud<UnitHud>(type)!.IsActive);
        monster.SetHpHudValue(1, 2);
        BattleHelper.SetHudCountTime(monster, true, true, 2500, null);
        BattleHelper.SetHudTextCountTime(monster, true, 1500);
        monster.ShowHudTipTxt("Look out", 500);

        foreach (string shown in new[] { "Tip Countdown TextCountdown HP", "Countdown TextCountdown HP", "Countdown HP", "" })
        {
            Assert.Equal(shown, string.Join(' ', monster.HudManager.Plate!.Children.Where(one => one.ActiveInScene).Select(one => one.Name)));
            theatre.Wait(1000);
        }
    }

    [Fact]
    public void ABubbleGivesWayOnlyToAHigherPriorityOrToTime()
    {
        var files = new MemorySource
        {
            ["Config/Json/BattleBubbletsConfig.json"] = """
                [{ "id": 1, "desc": "one", "priority": 5 }, { "id": 2, "desc": "two", "priority": 5 }, { "id": 3, "desc": "three", "priority": 6, "camp": 100 }]
                """,
        };
        var theatre = new Theatre(files);
        foreach (var (id, wait, said) in new[] { (1, 1000, "one"), (2, 0, "one"), (3, 0, "three"), (2, 320, null), (2, 0, "two") })
        {
            theatre.Arena.Hero.ShowBubblet(id);
            theatre.Wait(wait);
            Assert.Equal(said, theatre.Seen("Bubblet").SingleOrDefault()?.Find("Body/Text")!.Get<Label>()!.Text);
        }
    }

    [Fact]
    public void AHitFlashesOverALastingTintAndShakesTheBodyBackToItsPlace()
    {
        var files = new MemorySource { ["ShaderEffect/Frozen.shader.json"] = """{ "color": "blue", "range": 0.5 }""" };
        var theatre = new Theatre(files);
        var monster = theatre.Arena.Monster(Theatre.Barkling, 7);
        var (avatar, frozen) = (monster.Avatar, new Tint(0, 0, 1, 0.5f));
        var (body, club) = (avatar.m_ModelObj!.Get<ModelView>()!, avatar.Model.MainWeapon!.Get<ModelView>()!);
        int id = avatar.PlayShaderEffect("Frozen", 0);
        Assert.Equal(0, avatar.PlayShaderEffect("None", 1));
        monster.Flashing();
        avatar.m_AvatarShaker.Shake(new BattleExpressionConfig { duration = 100, rightMinX = 1, rightMaxX = 1, speed = 5 }, -1);
        theatre.Arena.Steps();
        Assert.Equal((1, 1), (body.Get(Paint.Flash).R, club.Get(Paint.Flash).R));
        Assert.Equal(7 - 0.16f, body.Object.WorldAt.X, 0.001f);

        theatre.Wait(500);
        Assert.Equal((frozen, Vec3.Zero), (body.Get(Paint.Flash), body.Object.At));
        avatar.StopShaderEffect(id);
        theatre.Arena.Steps();
        Assert.Equal(0, body.Get(Paint.Flash).A);
    }

    [Fact]
    public void AHeroChangesIntoTheBattleVariantOfItsFashion()
    {
        var theatre = new Theatre();
        var (hero, model) = (theatre.Arena.Hero, theatre.Arena.Hero.Avatar.m_ModelObj!);
        BoundEffect[] glow = [new() { eff = "Glow", bind = "Bind_Chest" }];
        var row = new FashionConfig
        {
            type = 1,
            battleManModelResId = "Keeper",
            battleWomanModelResId = "Keeper",
            battleManEffects = glow,
            battleWomanEffects = glow
        };
        hero.PlayerData!.Fashions.Add(new FashionData(0, Sex.Man) { Config = row });
        var bare = new SceneObject("Part_1", model);

        foreach (bool hasEffects in new[] { true, false })
        {
            BattleQualitySetting.IsEnableFashionEff = hasEffects;
            hero.Avatar.ChangeBattleFashion();
            theatre.Arena.Steps();
            Assert.Equal((1, false, hasEffects), (model.Children.Count(part => part.Name == "Keeper"), bare.Active, model.Find("Bind_Chest/Glow") != null));
        }
    }

    [Fact]
    public void AFashionInTheWeaponsPositionTakesTheWeaponsPlace()
    {
        var hero = new Theatre().Arena.Hero;
        var row = new FashionConfig { type = 6, battleManModelResId = "Spear", battleWomanModelResId = "Spear" };
        hero.PlayerData!.Fashions.Add(new FashionData(0, Sex.Man) { Config = row });

        hero.Avatar.ChangeBattleFashion();
        Assert.NotNull(hero.Avatar.m_ModelObj!.Find("Bind_RWeapon/Spear"));
    }

    [Fact]
    public void ALoopingEffectGoesBackAfterFiveSecondsAndComesOutFresh()
    {
        var theatre = new Theatre();
        var (effects, hero) = (BattleView.Effects, theatre.Arena.Hero.EntityIndex);
        var effect = effects.SpawnEffect(hero, "EF_Common_JDGQ_1", false, false)!;
        effect.Get<EffectPlayer>()!.Pause();
        theatre.Wait(4900);
        Assert.True(effect.Active);
        theatre.Wait(150);
        Assert.False(effect.Active);

        BattleQualitySetting.IsShowSelfBattleEff = false;
        Assert.Null(effects.SpawnEffect(hero, "EF_Common_JDGQ_1", true, false));
        Assert.Same(effect, effects.SpawnEffect(hero, "EF_Common_JDGQ_1", true, isForceShow: true));
        Assert.False(effect.Get<EffectView>()!.Paused);
    }
}
