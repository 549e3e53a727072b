/*
 * Checks how units look during a battle: HUD, speech bubbles, hit flashes, shakes, model changes,
 * weapons, outfits, attached effects and the effect calls available to scripts. A test creates a
 * PresentationTestBattle, sometimes with config or asset files held in memory, triggers something
 * on a unit, and advances time with RunSteps or RunFor before it reads the scene objects. Config
 * rows and quality settings have to be changed before the call that uses them. Effects are found
 * by name in the static RenderRegistry.
 */
namespace Frameward.Presentation.Tests.Battle;

public class UnitDisplayTests
{
    /// <summary>
    /// These have to be constants because attribute arguments use them.
    /// </summary>
    private const int CaptainMonsterId = 1402, ClubSkillId = 30100, WhirlSkillId = 32200;

    [Fact]
    public void HudElementsKeepOrderAndExpire()
    {
        var battle = new PresentationTestBattle();
        var monster = battle.Arena.CreateMonster(PresentationTestBattle.BarklingMonsterId, 7);
        foreach (var type in Enum.GetValues<HUD_TYPE>())
            Assert.False(monster.GetHud<UnitHud>(type)!.IsActive);
        // The HUD parts are switched on in a different order from the one expected below, so the
        // result must come from a fixed order and not from the order of the calls.
        monster.SetHpHudValue(1, 2);
        BattleHelper.SetHudCountTime(monster, true, true, 2500, null);
        BattleHelper.SetHudTextCountTime(monster, true, 1500);
        monster.ShowHudTipTxt("Look out", 500);

        // The checks fall at 0, 1000, 2000 and 3000 ms. The tip (500 ms) is gone at the second,
        // the text countdown (1500 ms) at the third, and the countdown (2500 ms) and the HP bar at
        // the last.
        foreach (string shown in new[] { "Tip Countdown TextCountdown HP", "Countdown TextCountdown HP", "Countdown HP", "" })
        {
            Assert.Equal(shown, string.Join(' ', monster.HudManager.HudRoot!.Children.Where(one => one.ActiveInScene).Select(one => one.Name)));
            battle.RunFor(1000);
        }
    }

    [Fact]
    public void HigherPrioritySpeechBubbleWins()
    {
        var files = new MemorySource
        {
            ["Config/Json/BattleBubbletsConfig.json"] = """
                [{ "id": 1, "desc": "one", "priority": 5 }, { "id": 2, "desc": "two", "priority": 5 }, { "id": 3, "desc": "three", "priority": 6, "camp": 100 }]
                """,
        };
        var battle = new PresentationTestBattle(files);
        // Row by row: "two" has the same priority as "one" and cannot replace it, while "three"
        // has a higher one and does. The fourth request leaves no bubble after 320 ms, so it was
        // not queued behind "three". The same request then succeeds because nothing is on screen.
        foreach (var (id, wait, said) in new[] { (1, 1000, "one"), (2, 0, "one"), (3, 0, "three"), (2, 320, null), (2, 0, "two") })
        {
            battle.Arena.Hero.ShowBubblet(id);
            battle.RunFor(wait);
            // SingleOrDefault throws if two bubbles are visible together, so this also checks that
            // a new one replaces the old.
            Assert.Equal(said, battle.FindVisibleUiObjects("Bubblet").SingleOrDefault()?.Find("Body/Text")!.Get<Label>()!.Text);
        }
    }

    [Fact]
    public void UrnReactsToHitsAndDisappearsWhenBroken()
    {
        const int urnId = 2, slashEffectId = 10101;
        var battle = new PresentationTestBattle();
        var urn = battle.Arena.Scene.CreateNeutralDestructible(urnId, new FVector3(7f, 0, 0), default)!;
        var model = urn.Avatar.m_ModelObj!;
        // The first two hits make the urn flash and the third breaks it, which hides the model.
        for (int hit = 1; hit <= 3; hit++)
        {
            battle.Arena.Hero.OnHitTarget(AttackInfoFactory.DamageAttack(battle.Arena.Hero, urn, null, HIT_SOURCE.ActorSkill, slashEffectId));
            Assert.NotNull(urn.Avatar.m_RootTransform!.Get<AudioSource>()); // added when the object plays its first sound
            battle.Arena.RunSteps();
            Assert.Equal(hit < 3, model.ActiveInScene);
            if (hit < 3)
                Assert.Equal(1, model.Get<ModelInstance>()!.GetEffectColor(ModelEffect.Flash).R);
            // Keeps the hits apart, so that the flash seen after the second hit is not left over
            // from the first.
            battle.RunFor(500);
        }
        // Breaking hides the model but leaves the unit itself in the scene.
        Assert.True(urn.IsExist());
    }

    [Fact]
    public void FlashAndShakeAreTemporary()
    {
        var files = new MemorySource { ["ShaderEffect/Frozen.shader.json"] = """{ "color": "blue", "range": 0.5 }""" };
        var battle = new PresentationTestBattle(files);
        var monster = battle.Arena.CreateMonster(PresentationTestBattle.BarklingMonsterId, 7);
        // The expected tint of the Frozen file: blue, with its range of 0.5 as alpha.
        var (avatar, frozen) = (monster.Avatar, new Color(0, 0, 1, 0.5f));
        var (body, club) = (avatar.m_ModelObj!.Get<ModelInstance>()!, avatar.Model.MainWeapon!.Get<ModelInstance>()!);
        // With 0 as the second argument the effect stays until it is stopped by its id, as the
        // check after 500 ms shows.
        int id = avatar.PlayShaderEffect("Frozen", 0);
        // A shader effect that cannot be found gives id 0.
        Assert.Equal(0, avatar.PlayShaderEffect("None", 1));
        monster.Flashing();
        // Equal minimum and maximum leave the shake no random choice, so the offset after one step
        // is repeatable: X is 7 - 0.16 = 6.84.
        avatar.m_AvatarShaker.Shake(new BattleExpressionConfig { duration = 100, rightMinX = 1, rightMaxX = 1, speed = 5 }, -1);
        battle.Arena.RunSteps();
        // The hit flash covers the blue tint for a moment and has to reach the weapon as well as
        // the body.
        Assert.Equal((1, 1), (body.GetEffectColor(ModelEffect.Flash).R, club.GetEffectColor(ModelEffect.Flash).R));
        Assert.Equal(7 - 0.16f, body.SceneObject.WorldPosition.X, 0.001f);

        battle.RunFor(500);
        // Once flash and shake are over, the longer-lasting tint must show again and the model
        // must be back at its local origin.
        Assert.Equal((frozen, Vec3.Zero), (body.GetEffectColor(ModelEffect.Flash), body.SceneObject.Position));
        avatar.StopShaderEffect(id);
        battle.Arena.RunSteps();
        Assert.Equal(0, body.GetEffectColor(ModelEffect.Flash).A);
    }

    [Fact]
    public void BossNameAndWeaponMatchDisplayedModel()
    {
        const int LancerMonsterId = 1005;
        var battle = new PresentationTestBattle();
        var boss = battle.Arena.CreateMonster(PresentationTestBattle.WardenMonsterId, 9);
        // Attached to a bone of the first model, so it would be lost with that model unless the
        // change moves it over.
        var glow = BattleView.Effects.SpawnEffect("Glow", boss.Avatar.m_ModelObj!.Find("Bind_Chest"), true, 0)!;
        boss.SetScale(FVector3.one * 2f);
        var original = GetNameAndWeapon();
        // The other appearance lasts 300 ms, so the wait of 400 ms below is enough for the boss to
        // change back.
        boss.ChangeDisplay(LancerMonsterId, 300, false);
        battle.Arena.RunSteps();
        Assert.Equal((LanguagesConfig.Localize("Monster_Lancer").ToUpperInvariant(), "Spear"), GetNameAndWeapon());
        // The parent of the effect is the chest bone, and the parent of that bone is the model.
        // The effect must hang on the new model, which must also take over the scale of 2 set
        // earlier.
        Assert.Equal((boss.Avatar.m_ModelObj, 2), (glow.Parent!.Parent, boss.Avatar.m_ModelObj!.WorldScale.Y));
        battle.RunFor(400);
        Assert.Equal(original, GetNameAndWeapon());
        // The effect has now been moved twice, to the new model and back, without being destroyed.
        Assert.True(glow.IsValid);

        (string Name, string? Weapon) GetNameAndWeapon() => (
            battle.UiRoot.Find("BattleUIOrnament/Top/Bosses")!.Children[^1].Find("Name")!.Get<Label>()!.Text,
            boss.Avatar.Model.MainWeapon?.Name);
    }

    [Theory]
    [InlineData(PresentationTestBattle.BarklingMonsterId, ClubSkillId, LayerSceneTag.Layer1, "Club EF_Common_JDGQ_1 SwingHeavy Vanish")]
    [InlineData(PresentationTestBattle.BarklingMonsterId, ClubSkillId, LayerSceneTag.Layer2, "")]
    [InlineData(CaptainMonsterId, WhirlSkillId, LayerSceneTag.Layer2, "")]
    public void EffectsInOtherSceneLayerAreHidden(int monsterId, int skillId, LayerSceneTag layer, string expected)
    {
        var battle = new PresentationTestBattle();
        var scene = battle.Arena.Scene;
        scene.SetSceneVisibleState(true);
        // The hero stays on layer 1, so a monster put on layer 2 is out of the player's sight.
        scene.ApplyHeroToSceneLayer(battle.Arena.Hero, LayerSceneTag.Layer1, false);
        var monster = battle.Arena.CreateMonster(monsterId, 15);
        scene.ApplyHeroToSceneLayer(monster, layer, false);

        // Collects names over all the steps, so short effects count too. The set drops repeats and
        // sorts the names, which makes the joined text comparable.
        var seen = new SortedSet<string>();
        battle.RunFor(1000); // wait until the monster is visible
        monster.FreeSkillBySkillId(skillId, 0, null);
        for (int step = 0; step < 120; step++)
        {
            // Killing the monster at step 40 leaves 80 steps in which the effects of its death are
            // collected as well.
            if (step == 40)
                monster.ForceKill();
            battle.Arena.RunSteps();
            // The monster stands at X 15, so the limit of 10 leaves out effects near the hero. An
            // effect can also be hidden by shrinking it almost to nothing, and the scale check
            // treats that as not seen.
            seen.UnionWith(RenderRegistry.Effects.Where(effect => effect.SceneObject.WorldPosition.X > 10 && effect.SceneObject.Scale.Y > 0.01f)
                .Select(effect => effect.SceneObject.Name));
        }
        Assert.Equal(expected, string.Join(' ', seen));
    }

    [Fact]
    public void WeaponAnimationDelayRepeatsInEachCycle()
    {
        const int ClubWeaponId = 101;
        var files = new MemorySource
        {
            ["Config/Json/EquipPartAnisConfig.json"] = """
                [{ "id": 1, "uiAniShow": { "aniName": "on" }, "battleAniShow": { "time": 0, "aniPath": "Camera", "aniName": "Up" } },
                 { "id": 2, "uiAniShow": { "aniName": "on" }, "battleAniShow": { "time": 1, "aniPath": "Camera", "aniName": "Down" } }]
                """,
            ["Animation/Camera/Up.clip.json"] = """{ "ms": 200, "tracks": { "": { "move": [[0, 0, 1, 0]] } } }""",
            ["Animation/Camera/Down.clip.json"] = """{ "ms": 500, "tracks": { "": { "move": [[0, 0, -1, 0]] } } }""",
        };
        var battle = new PresentationTestBattle(files);
        // The loaded row is changed in place. This has to happen before CreateMonster, which
        // builds the weapon.
        var row = DataManager.GetContainer<EquipsConfig>().GetData(ClubWeaponId)!;
        (row.aniShowId, row.aniDelayMs) = (1, new EquipConfig.AniDelayMs { ms = 1000, ani = 2 });
        var club = battle.Arena.CreateMonster(PresentationTestBattle.BarklingMonsterId, 7).Avatar.Model.MainWeapon!;

        var loops = new List<AnimationPlayer>();
        club.GetAll(loops);
        // The second animation repeats this sequence: a 1000 ms delay, 500 ms of animation, and a 1000 ms pause.
        foreach (var (wait, second) in new[] { (900, false), (300, true), (500, false), (1000, false), (1000, true) })
        {
            // The checks fall at 900, 1200, 1700, 2700 and 3700 ms. A cycle takes 2500 ms, so the
            // second animation runs from 1000 to 1500 and again from 3500 to 4000, which matches
            // the second and last check. The first animation has no pause and plays throughout.
            battle.RunFor(wait);
            Assert.Equal((true, second), (loops[0].Clip != null, loops[1].Clip != null));
        }
    }

    [Theory]
    [InlineData("")]
    [InlineData(""", "isUseTime": true, "durationTime": 300 """)]
    public void TemporaryWeaponOfUnarmedMonsterExpires(string fields)
    {
        const int ClubWeaponId = 101;
        // The extra fields are pasted in after endFrame. Without them the weapon goes when the
        // element ends at frame 9; with them it goes after 300 ms.
        var battle = new PresentationTestBattle(SkillFixture.CreateFiles(
            $$"""{ "type": "AvatarChange", "configId": {{ClubWeaponId}}, "startFrame": 1, "endFrame": 9{{fields}} }"""));
        var fixture = new SkillFixture(battle.Arena);
        fixture.CastSkill(steps: 5);
        Assert.NotNull(fixture.Caster.Avatar.Model.MainWeapon);
        // Long enough for both cases to run out. The monster had no weapon before, so its weapon
        // must be null again.
        battle.RunFor(500);
        Assert.Null(fixture.Caster.Avatar.Model.MainWeapon);
    }

    [Fact]
    public void SummonUsesConfiguredScale()
    {
        // One joint and no shapes are enough for a model whose scale can be read.
        var battle = new PresentationTestBattle(new MemorySource
        {
            ["Models/Summon/Post.figure.json"] =
            """{ "joints": [{ "name": "foot" }], "shapes": [] }"""
        });
        // The scale is a percentage: 200 gives a world scale of 2.
        var config = new SummonConfig { resId = "Post", scale = 200, lifetime = -1 };
        var summon = battle.Arena.Scene.CreateSummon(config, UNIT_CAMP.Hero, null, 70_000, 0, 0);
        Assert.Equal(2, summon.Avatar.m_ModelObj!.WorldScale.X);
    }

    [Fact]
    public void DestructiblePlaysDeathEffectOnce()
    {
        // Two hits break the crate. The counts 0, 1, 1 show that the second hit plays the effect
        // and a third one on the broken crate does not repeat it.
        var battle = new PresentationTestBattle(SkillFixture.CreateFiles("",
            ("Destructs", """{ "id": 9, "type": 1, "destructHitCount": 2, "deadEffect": "Vanish" }""")));
        var place = new Bundle().SetValue("configId", 9).SetValue("position", new Vec3(9, 0, 0)).SetValue("rotation", Vec3.Zero);
        var crate = battle.Arena.Scene.CreateDestructible(new LevelDestructibleData(place) { scale = Vec3.One });
        foreach (int effects in (ReadOnlySpan<int>)[0, 1, 1])
        {
            crate.OnHit();
            // The position ties the effect to this crate, which stands at X 9.
            Assert.Equal(effects, RenderRegistry.Effects.Count(effect => effect.SceneObject.Name == "Vanish" && effect.SceneObject.WorldPosition.X == 9));
        }
    }

    [Fact]
    public void PetShadowIsHiddenWithPet()
    {
        var battle = new PresentationTestBattle();
        var pet = battle.Arena.Hero.BattlePet!;
        battle.Arena.RunSteps();
        Assert.Equal(0.5f, pet.m_Shadow!.Scale.X);
        // No step follows, so Show itself has to hide the shadow. It does so by shrinking the
        // shadow and not by removing it.
        pet.Show(false);
        Assert.InRange(pet.m_Shadow.Scale.X, 0, 0.01f);
    }

    [Fact]
    public void OutfitReplacesHeroModelParts()
    {
        var battle = new PresentationTestBattle();
        var (hero, model) = (battle.Arena.Hero, battle.Arena.Hero.Avatar.m_ModelObj!);
        AttachedEffect[] glow = [new() { eff = "Glow", bind = "Bind_Chest" }];
        // The fields for men and women hold the same values, so the result does not depend on the
        // hero's sex.
        var row = new FashionConfig
        {
            type = 1,
            battleManModelResId = "Keeper",
            battleWomanModelResId = "Keeper",
            battleManEffects = glow,
            battleWomanEffects = glow
        };
        hero.PlayerData!.Fashions.Add(new FashionData(0, Sex.Man) { Config = row });
        // Plays the role of a body part of the hero's own model, which the outfit must switch off.
        var bare = new SceneObject("Part_1", model);

        // The outfit is applied twice. The second time there must still be exactly one Keeper
        // part, and its glow must be gone because outfit effects are turned off.
        foreach (bool hasEffects in new[] { true, false })
        {
            BattleQualitySetting.IsEnableFashionEff = hasEffects;
            hero.Avatar.ChangeBattleFashion();
            battle.Arena.RunSteps();
            Assert.Equal((1, false, hasEffects), (model.Children.Count(part => part.Name == "Keeper"), bare.Active, model.Find("Bind_Chest/Glow") != null));
        }
    }

    [Fact]
    public void WeaponSkinReplacesWeaponModel()
    {
        var hero = new PresentationTestBattle().Arena.Hero;
        var row = new FashionConfig { type = 6, battleManModelResId = "Spear", battleWomanModelResId = "Spear" };
        hero.PlayerData!.Fashions.Add(new FashionData(0, Sex.Man) { Config = row });

        hero.Avatar.ChangeBattleFashion();
        // The skin must hang on the right-hand weapon bone, and it must do so as soon as the
        // outfit call returns.
        Assert.NotNull(hero.Avatar.m_ModelObj!.Find("Bind_RWeapon/Spear"));
    }

    [Fact]
    public void LoopingEffectIsResetForReuse()
    {
        var battle = new PresentationTestBattle();
        var (effects, hero) = (BattleView.Effects, battle.Arena.Hero.EntityIndex);
        var effect = effects.SpawnEffect(hero, "EF_Common_JDGQ_1", false, false)!;
        // Leaves the effect in a changed state, so that the last check can tell whether reuse
        // resets it.
        effect.Get<EffectPlayer>()!.Pause();
        // A looping effect has no natural end, yet it is switched off between 4900 and 5050 ms,
        // even while paused.
        battle.RunFor(4900);
        Assert.True(effect.Active);
        battle.RunFor(150);
        Assert.False(effect.Active);

        BattleQualitySetting.IsShowSelfBattleEff = false;
        // With the player's own effects turned off, an ordinary request gives null. A forced one
        // still works and gets the expired object back instead of a new one.
        Assert.Null(effects.SpawnEffect(hero, "EF_Common_JDGQ_1", true, false));
        Assert.Same(effect, effects.SpawnEffect(hero, "EF_Common_JDGQ_1", true, isForceShow: true));
        Assert.False(effect.Get<EffectInstance>()!.Paused);
    }

    [Fact]
    public void ScriptReleasesOnlyItsOwnEffect()
    {
        var battle = new PresentationTestBattle();
        int hero = battle.Arena.Hero.EntityIndex;
        int first = Play();
        PandoraSystem.ReleaseEffect(first);
        int second = Play();
        // This id was already released. Releasing it again must not take away the effect that the
        // second call started.
        PandoraSystem.ReleaseEffect(first);
        Assert.True(IsShown());
        PandoraSystem.ReleaseEffect(second);
        Assert.False(IsShown());

        int Play() => PandoraSystem.PlayBindEffect(hero, "Pierce", "", controlLife: true);
        static bool IsShown() => RenderRegistry.Effects.Any(effect => effect.SceneObject.Name == "Pierce");
    }

    [Fact]
    public void ScriptStretchesEffectToDuration()
    {
        var battle = new PresentationTestBattle(new MemorySource
        {
            ["Effect/Ritual.scene.json"] = """
                { "objects": [{ "name": "Progress", "effect": "Effect/Pierce", "add": [{ "type": "EffectProgressPlayCtrl" }] }] }
                """,
        });
        // A script call reports success with an id other than 0.
        Assert.NotEqual(0, PandoraSystem.PlayProgressEffect(battle.Arena.Hero.EntityIndex, "Ritual", 4000));
        // The effect may sit on the Progress object or on a child of it, so both are accepted.
        // Single fails if there is more than one.
        var effect = RenderRegistry.Effects.Single(effect => effect.SceneObject.Name == "Progress" || effect.SceneObject.Parent?.Name == "Progress");
        // Length divided by speed is the real playing time. An effect of 1000 ms, for example,
        // would need a speed of 0.25 to last 4000 ms.
        Assert.Equal(4000, effect.LengthMs / effect.Speed, 1f);
    }

    [Fact]
    public void EffectWithUnknownAttachmentPointIsAttachedToModel()
    {
        var battle = new PresentationTestBattle();
        var hero = battle.Arena.Hero;
        PandoraSystem.PlayBindEffect(hero.EntityIndex, "Pierce", "Bind_Tail");
        // The hero has no bone of this name, so the effect must end up directly under the model
        // instead of being dropped.
        Assert.NotNull(hero.Avatar.m_ModelObj!.Find("Pierce"));
    }

    [Fact]
    public void ScriptChangesToModelSurviveHitsAndNewAppearance()
    {
        const int LancerMonsterId = 1005;
        var battle = new PresentationTestBattle();
        var monster = battle.Arena.CreateMonster(PresentationTestBattle.BarklingMonsterId, 7);
        // The script raises the model by 2000 thousandths, which is the 2 on Y expected below.
        PandoraSystem.SetAvatarTransformShake(monster.EntityIndex, battle.Arena.Hero.EntityIndex, 0, 2000, 100);
        battle.Arena.RunSteps();
        monster.Avatar.m_AvatarShaker.Shake(new BattleExpressionConfig { duration = 200, rightMinX = 1, rightMaxX = 1, speed = 5 }, -1);
        battle.RunFor(1000);
        // The hit shake lasted 200 ms and is long over. It must return the model to the height set
        // by the script, not to zero.
        Assert.Equal(new Vec3(0, 2, 0), monster.Avatar.m_ModelObj!.Position);

        PandoraSystem.ChangeUnitAvatarScale(monster.EntityIndex, 200);
        // The scale was set on the old model, so the new one has to receive it during the change.
        monster.ChangeDisplay(LancerMonsterId);
        Assert.Equal(2, monster.Avatar.m_ModelObj!.Scale.Y);
    }

    /// <summary>An attack continues with the new model. A unit that stands or runs uses the clips of the new model.</summary>
    [Fact]
    public void NewModelContinuesAnimation()
    {
        const int TuskerMonsterId = 1004;
        var battle = new PresentationTestBattle();
        var monster = battle.Arena.CreateMonster(PresentationTestBattle.BarklingMonsterId, 7);
        // The attack is started from idle, so the spawning state cannot get in its way.
        battle.Arena.RunStepsUntil(() => monster.GetCurActionStateId() == ACTION_STATE.Idle);
        monster.FreeSkillBySkillId(monster.UnitData.MonsterData!.attackSkillID, 0, null);
        battle.Arena.RunSteps(8);
        float time = GetAnimator().StateTime;
        // No step runs between the two readings, so the new model must take over the attack at
        // nearly the same time, within 0.05.
        monster.ChangeDisplay(TuskerMonsterId);
        Assert.InRange(GetAnimator().StateTime, time - 0.05f, time + 0.05f);

        battle.Arena.RunStepsUntil(() => monster.GetCurActionStateId() == ACTION_STATE.Idle);
        monster.ChangeDisplay(PresentationTestBattle.BarklingMonsterId);
        // The path is read after the change, so these are the idle clips of the new model.
        var idleClips = monster.UnitData.MonsterData.idleAniNames!.Select(name => ResourcesManager.Instance.LoadAnimClip($"{monster.GetBaseAnimClipPath()}/{name}"));
        Assert.Contains(GetAnimator().States![GetAnimator().State], idleClips);

        // Looks the animator up on every call, because each change of appearance replaces the
        // model.
        Animator GetAnimator() => monster.Avatar.m_ModelObj!.Get<Animator>()!;
    }

    [Fact]
    public void HpBarHiddenByScriptStaysHidden()
    {
        var battle = new PresentationTestBattle();
        var monster = battle.Arena.CreateMonster(PresentationTestBattle.BarklingMonsterId, 7);
        // Setting a value normally brings the bar up, but it must stay hidden while the script has
        // it turned off. The second pass shows that a new value works again once the script allows
        // it.
        foreach (var (isShown, hp) in new[] { (false, 90), (true, 80) })
        {
            PandoraSystem.ShowHud(monster.EntityIndex, HUD_TYPE.HP, isShown);
            monster.SetHpHudValue(hp, 100);
            battle.Arena.RunSteps();
            Assert.Equal(isShown, monster.GetHud<UnitHud>(HUD_TYPE.HP)!.IsActive);
        }
    }

    [Fact]
    public void OutfitEffectIsHiddenWithHero()
    {
        var battle = new PresentationTestBattle();
        var hero = battle.Arena.Hero;
        var row = new FashionConfig { type = 1, haloEff = "Petals" };
        hero.PlayerData!.Fashions.Add(new FashionData(0, Sex.Man) { Config = row });
        hero.Avatar.ChangeBattleFashion();
        foreach (bool isShown in new[] { true, false })
        {
            BattleHelper.AvatarShowAndHide(hero, isShown);
            battle.Arena.RunSteps();
            // Searches the registry by name alone, so hiding the hero has to take the effect out
            // of the registry; shrinking it would not pass.
            Assert.Equal(isShown, RenderRegistry.Effects.Any(effect => effect.SceneObject.Name == "Petals"));
        }
    }
}
