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
        var (avatar, frozen) = (monster.Avatar, new Color(0, 0, 1, 0.5f));
        var (body, club) = (avatar.m_ModelObj!.Get<ModelInstance>()!, avatar.Model.MainWeapon!.Get<ModelInstance>()!);
        int id = avatar.PlayShaderEffect("Frozen", 0);
        Assert.Equal(0, avatar.PlayShaderEffect("None", 1));
        monster.Flashing();
        avatar.m_AvatarShaker.Shake(new BattleExpressionConfig { duration = 100, rightMinX = 1, rightMaxX = 1, speed = 5 }, -1);
        theatre.Arena.Steps();
        Assert.Equal((1, 1), (body.GetEffect(ModelEffect.Flash).R, club.GetEffect(ModelEffect.Flash).R));
        Assert.Equal(7 - 0.16f, body.Object.WorldPosition.X, 0.001f);

        theatre.Wait(500);
        Assert.Equal((frozen, Vec3.Zero), (body.GetEffect(ModelEffect.Flash), body.Object.Position));
        avatar.StopShaderEffect(id);
        theatre.Arena.Steps();
        Assert.Equal(0, body.GetEffect(ModelEffect.Flash).A);
    }

    [Fact]
    public void ABossIsSeenAsWhatItLooksLike()
    {
        const int Lancer = 1005;
        var theatre = new Theatre();
        var boss = theatre.Arena.Monster(Theatre.Warden, 9);
        var glow = BattleView.Effects.SpawnEffect("Glow", boss.Avatar.m_ModelObj!.Find("Bind_Chest"), true, 0)!;
        boss.SetScale(FVector3.one * 2f);
        var own = Seen();
        boss.ChangeDisplay(Lancer, 300, false);
        theatre.Arena.Steps();
        Assert.Equal((LanguagesConfig.TextOf("Monster_Lancer").ToUpperInvariant(), "Spear"), Seen());
        Assert.Equal((boss.Avatar.m_ModelObj, 2), (glow.Parent!.Parent, boss.Avatar.m_ModelObj!.WorldScale.Y));
        theatre.Wait(400);
        Assert.Equal(own, Seen());
        Assert.True(glow.SurvivesFrame);

        (string Name, string? Weapon) Seen() => (
            theatre.Interface.Find("BattleUIOrnament/Top/Bosses")!.Children[^1].Find("Name")!.Get<Label>()!.Text,
            boss.Avatar.Model.MainWeapon?.Name);
    }

    [Theory]
    [InlineData(LayerSceneTag.Layer1, "Club EF_Common_JDGQ_1 SwingHeavy Vanish")]
    [InlineData(LayerSceneTag.Layer2, "")]
    public void NothingIsSeenOfWhatHappensInTheOtherLayer(LayerSceneTag layer, string expected)
    {
        const int Club = 30100;
        var theatre = new Theatre();
        var scene = theatre.Arena.Scene;
        scene.SetSceneVisibleState(true);
        scene.ApplyHeroToSceneLayer(theatre.Arena.Hero, LayerSceneTag.Layer1, false);
        var monster = theatre.Arena.Monster(Theatre.Barkling, 15);
        scene.ApplyHeroToSceneLayer(monster, layer, false);

        var seen = new SortedSet<string>();
        theatre.Wait(1000); // until it is born
        monster.FreeSkillBySkillId(Club, 0, null);
        for (int step = 0; step < 120; step++)
        {
            if (step == 40)
                monster.ForceKill();
            theatre.Arena.Steps();
            seen.UnionWith(RenderList.Effects.Where(effect => effect.Object.WorldPosition.X > 10 && effect.Object.Scale.Y > 0.01f).Select(effect => effect.Object.Name));
        }
        Assert.Equal(expected, string.Join(' ', seen));
    }

    [Fact]
    public void BothLoopsOfAWeaponPlayAndTheSecondWaitsInEachRound()
    {
        const int Club = 101;
        var files = new MemorySource
        {
            ["Config/Json/EquipPartAnisConfig.json"] = """
                [{ "id": 1, "uiAniShow": { "aniName": "on" }, "battleAniShow": { "time": 0, "aniPath": "Camera", "aniName": "Up" } },
                 { "id": 2, "uiAniShow": { "aniName": "on" }, "battleAniShow": { "time": 1, "aniPath": "Camera", "aniName": "Down" } }]
                """,
            ["Animation/Camera/Up.clip.json"] = """{ "ms": 200, "tracks": { "": { "move": [[0, 0, 1, 0]] } } }""",
            ["Animation/Camera/Down.clip.json"] = """{ "ms": 500, "tracks": { "": { "move": [[0, 0, -1, 0]] } } }""",
        };
        var theatre = new Theatre(files);
        var row = DataManager.GetContainer<EquipsConfig>().GetData(Club)!;
        (row.aniShowId, row.aniDelayMs) = (1, new EquipConfig.AniDelayMs { ms = 1000, ani = 2 });
        var club = theatre.Arena.Monster(Theatre.Barkling, 7).Avatar.Model.MainWeapon!;

        var loops = new List<AnimationPlayer>();
        club.GetAll(loops);
        // It begins after 1000 ms, and again after its 500, the rest of 1000 and another 1000.
        foreach (var (wait, second) in new[] { (900, false), (300, true), (500, false), (1000, false), (1000, true) })
        {
            theatre.Wait(wait);
            Assert.Equal((true, second), (loops[0].Clip != null, loops[1].Clip != null));
        }
    }

    [Theory]
    [InlineData("")]
    [InlineData(""", "isUseTime": true, "durationTime": 300 """)]
    public void AMonsterWithoutAWeaponGivesABorrowedOneBack(string fields)
    {
        const int Club = 101;
        var theatre = new Theatre(CasterStage.Files($$"""{ "type": "AvatarChange", "configId": {{Club}}, "startFrame": 1, "endFrame": 9{{fields}} }"""));
        var stage = new CasterStage(theatre.Arena);
        stage.Cast(steps: 5);
        Assert.NotNull(stage.Caster.Avatar.Model.MainWeapon);
        theatre.Wait(500);
        Assert.Null(stage.Caster.Avatar.Model.MainWeapon);
    }

    [Fact]
    public void ASummonIsAsLargeAsItsRowSays()
    {
        var theatre = new Theatre(new MemorySource { ["Models/Summon/Post.figure.json"] = """{ "joints": [{ "name": "foot" }], "shapes": [] }""" });
        var config = new SummonConfig { resId = "Post", scale = 200, lifetime = -1 };
        var summon = theatre.Arena.Scene.CreateSummon(config, UNIT_CAMP.Hero, null, 70_000, 0, 0);
        Assert.Equal(2, summon.Avatar.m_ModelObj!.WorldScale.X);
    }

    [Fact]
    public void ADestructibleBreaksWithItsEffect()
    {
        var theatre = new Theatre(CasterStage.Files("", ("Destructs", """{ "id": 9, "type": 1, "destructHitCount": 2, "deadEffect": "Vanish" }""")));
        var place = new Bundle().SetValue("configId", 9).SetValue("position", new Vec3(9, 0, 0)).SetValue("rotation", Vec3.Zero);
        var crate = theatre.Arena.Scene.CreateDestructible(new LevelDestructibleData(place) { scale = Vec3.One });
        foreach (int effects in (ReadOnlySpan<int>)[0, 1, 1])
        {
            crate.OnHit();
            Assert.Equal(effects, RenderList.Effects.Count(effect => effect.Object.Name == "Vanish" && effect.Object.WorldPosition.X == 9));
        }
    }

    [Fact]
    public void TheGlowOfAFallenHerosPetGoesWithThePet()
    {
        var theatre = new Theatre();
        var pet = theatre.Arena.Hero.BattlePet!;
        theatre.Arena.Steps();
        Assert.Equal(0.5f, pet.m_Shadow!.Scale.X);
        pet.Show(false);
        Assert.InRange(pet.m_Shadow.Scale.X, 0, 0.01f);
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
        Assert.False(effect.Get<EffectInstance>()!.Paused);
    }
}
