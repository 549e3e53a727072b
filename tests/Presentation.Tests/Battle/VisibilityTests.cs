/*
 * Checks when units, shadows, effects and sounds are hidden and when they return. Several
 * independent causes can hide a unit: a direct call, a quality setting, the scene layer and an
 * invisibility buff. The tests change these causes, run at least one step so that the display
 * catches up, and then read the model, the shadow scale or the effects. Scene layers are compared
 * with the hero the player controls or follows, so moving that hero changes what is visible.
 */
namespace Frameward.Presentation.Tests.Battle;

public class VisibilityTests
{
    private const int WispMonsterId = 1201, InvisibilityBuffId = 1024;

    [Fact]
    public void ActorReappearsOnceNothingHidesIt()
    {
        var battle = new PresentationTestBattle();
        var (scene, hero) = (battle.Arena.Scene, battle.Arena.Hero);
        scene.SetSceneVisibleState(true);
        scene.ApplyHeroToSceneLayer(hero, LayerSceneTag.Layer1, false);
        var wisp = battle.Arena.CreateMonster(WispMonsterId, 7);
        // Makes the wisp a summon of the local hero, which is why the hero's layer and the setting
        // for own summons affect it.
        wisp.SetMasterId(hero.EntityIndex, hero.Type);

        // Each entry hides the wisp when given true and undoes just that when given false. The
        // third moves the hero and not the wisp, since the two only need to be on different
        // layers.
        Action<bool>[] causes =
        [
            isHidden => BattleHelper.AvatarShowAndHide(wisp, !isHidden),
            isHidden => BattleQualitySetting.IsShowSelfSummons = !isHidden,
            isHidden => scene.ApplyHeroToSceneLayer(hero, isHidden ? LayerSceneTag.Layer2 : LayerSceneTag.Layer1, false),
            isHidden => SetInvisible(wisp, isHidden),
        ];
        wisp.BattleUnitSceneTagData.tag = LayerSceneTag.Layer1;
        Assert.Equal((true, true), GetVisibility());
        foreach (var first in causes)
        {
            // Goes through all 12 ordered pairs of the 4 causes, so each cause is lifted first in
            // one pair and last in another.
            foreach (var second in causes.Where(other => other != first))
            {
                first(true);
                second(true);
                // One cause is gone but the other still holds, so the wisp must stay hidden. A
                // plain on/off flag would show it too early here.
                first(false);
                Assert.Equal((false, false), GetVisibility());
                second(false);
                Assert.Equal((true, true), GetVisibility());
            }
        }

        (bool Figure, bool Shadow) GetVisibility()
        {
            // The display follows a change on the next step, so both values are read after one. A
            // hidden shadow is shrunk, not removed.
            battle.Arena.RunSteps();
            return (wisp.Avatar.m_ModelObj!.ActiveInScene, wisp.m_Shadow!.Scale.X > 0.01f);
        }
    }

    [Fact]
    public void BodyOfUnitKilledInAirFallsToGround()
    {
        var arena = new PresentationTestBattle().Arena;
        var monster = TestHit.CreateDummy(arena, 7);
        TestHit.CreateLaunchHit(1, 6000).Apply(arena.Hero, monster);
        // The kill must come while the monster is still in the air, and 8 steps after the launch
        // it is.
        arena.RunSteps(8);
        float height = monster.GetPosition().fy;
        monster.ForceKill();
        arena.RunSteps(3);
        float modelHeight = monster.Avatar.m_RootTransform!.WorldPosition.Y;
        // The logic puts the dead unit on the ground at once, while its model falls gradually.
        // After 3 steps the model must be below the height of the kill but still above half of it.
        Assert.True(modelHeight > height / 2 && modelHeight < height && !monster.IsAboveBirthY());
        arena.RunSteps(12);
        Assert.Equal(0, monster.Avatar.m_RootTransform.WorldPosition.Y, 0.01f);
        var head = EffectDot.GetDotTrans(monster.Avatar.m_ModelObj, "Node_Head")!;
        // The head stays below 0.8 as long as the body lies down, so 20 more steps would reveal a
        // return to a standing pose.
        for (int step = 0; step < 20; step++)
        {
            arena.RunSteps();
            Assert.True(head.WorldPosition.Y < 0.8f, "the fallen body has stood up");
        }
    }

    [Fact]
    public void EffectSettingsAlsoApplyToInvisibleCasters()
    {
        var arena = new PresentationTestBattle().Arena;
        var caster = arena.CreateMonster(PresentationTestBattle.BarklingMonsterId, 7);
        // The caster now belongs to the local hero, so the settings for the player's own effects
        // apply to it.
        caster.SetMasterId(arena.Hero.EntityIndex, arena.Hero.Type);
        Preferences.Set("IsShowSelfBattleEff", 0);
        Preferences.Set("IsShowSelfSummons", 0);
        Preferences.Set("BattleEffectLevelSelf", 2);
        // The stored preferences take effect in BattleQualitySetting through this call.
        BattleHelper.ResetBattleEffToggles(); // the player changes the settings during the battle
        Assert.Equal((false, 2), (BattleQualitySetting.EffQualityEnable(caster.EntityIndex), BattleQualitySetting.EffQualityLevel(caster.EntityIndex)));
        Assert.True(BattleQualitySetting.JobSummonDisEnable(caster)); // only monsters of type JobSummon count as summons
    }

    [Fact]
    public void DeadPlayerSeesAndHearsLayerOfFollowedHero()
    {
        var battle = new PresentationTestBattle(setup: new ArenaSetup { Heroes = ["Blade", "Lamplighter"] });
        var (scene, own, friend) = (battle.Arena.Scene, battle.Arena.Hero, battle.Arena.GetHero(1));
        scene.SetSceneVisibleState(true);
        scene.ApplyHeroToSceneLayer(own, LayerSceneTag.Layer1, false);
        scene.ApplyHeroToSceneLayer(friend, LayerSceneTag.Layer2, false);
        friend.ForceSetPosition(new FVector3(12f, 0, 0), true);
        Assert.Equal((5, false), GetListenerPositionAndCheckSounds());

        own.SuperKill(false, true);
        // The camera moves on to the teammate some time after the death, so the test waits for it.
        Assert.True(battle.Arena.RunStepsUntil(() => BattleView.Followed == friend));
        Assert.Equal((12, true), GetListenerPositionAndCheckSounds());

        // Coming back to life must return the listener to the hero and hide the friend again
        // within the single step of the helper.
        own.Rebirth();
        Assert.Equal((5, false), GetListenerPositionAndCheckSounds());

        (int ListenerX, bool IsFriendShown) GetListenerPositionAndCheckSounds()
        {
            battle.Arena.RunSteps();
            bool isShown = friend.Avatar.m_ModelObj!.ActiveInScene;
            // PlayAudio gives null for a hero the player cannot see. Checking it here means that
            // picture and sound are compared at every call.
            Assert.Equal(isShown, friend.PlayAudio("Cut1", friend.Avatar.m_RootTransform) != null);
            return ((int)MathF.Round(AudioManager.Instance.SceneObject.WorldPosition.X), isShown);
        }
    }

    [Fact]
    public void LastingEffectsAppearWhenHeroBecomesVisible()
    {
        const int HealingAuraBuffId = 1501;
        var battle = new PresentationTestBattle(setup: new ArenaSetup { Heroes = ["Blade", "Lamplighter"] });
        var (scene, own, friend) = (battle.Arena.Scene, battle.Arena.Hero, battle.Arena.GetHero(1));
        scene.SetSceneVisibleState(true);
        scene.ApplyHeroToSceneLayer(own, LayerSceneTag.Layer1, false);
        scene.ApplyHeroToSceneLayer(friend, LayerSceneTag.Layer2, false);
        // The buff starts while the friend is out of sight, so its effect cannot simply be skipped
        // at that moment; it must show up later.
        BuffControl.TryAddBuff(HealingAuraBuffId, 0, 0, friend, friend, false, null);
        Assert.False(IsAuraShown());
        // The player's own hero changes layer, not the friend, so nothing happens to the buffed
        // unit itself.
        scene.ApplyHeroToSceneLayer(own, LayerSceneTag.Layer2, false);
        Assert.True(IsAuraShown());

        bool IsAuraShown()
        {
            battle.Arena.RunSteps();
            // Asks whether the effect is active in the scene, so one that exists under a hidden
            // model does not count.
            return friend.Avatar.m_ModelObj!.GetAll(typeof(EffectPlayer), includeChildren: true).Any(effect => effect.SceneObject.ActiveInScene);
        }
    }

    [Fact]
    public void InvisibleLocalHeroIsTranslucent()
    {
        var battle = new PresentationTestBattle();
        var hero = battle.Arena.Hero;
        SetInvisible(hero, true);
        // Hiding and showing the hero while the buff lasts must bring it back translucent, not
        // opaque and not invisible.
        BattleHelper.AvatarShowAndHide(hero, false);
        battle.Arena.RunSteps();
        Assert.InRange(hero.m_Shadow!.Scale.X, 0, 0.01f);
        BattleHelper.AvatarShowAndHide(hero, true);
        battle.Arena.RunSteps();
        // For the local player an invisible hero keeps its model and a full-size shadow, and only
        // its look changes.
        Assert.Equal((true, true, 1), (hero.Avatar.m_ModelObj!.Active, hero.Avatar.IsTranslucent, hero.m_Shadow.Scale.X));
        SetInvisible(hero, false);
        battle.Arena.RunSteps();
        Assert.Equal((true, false, 1), (hero.Avatar.m_ModelObj.Active, hero.Avatar.IsTranslucent, hero.m_Shadow.Scale.X));
    }

    [Fact]
    public void HeroWaitingForPvpRoundHasNoShadow()
    {
        var battle = new PresentationTestBattle();
        var hero = battle.Arena.Hero;
        battle.Arena.Scene.ClearAllHeroBy3v3();
        hero.Show(false);
        battle.Arena.RunSteps();
        // The model is switched off, whereas the shadow stays an object and is scaled to almost
        // nothing.
        Assert.Equal((false, true), (hero.Avatar.m_ModelObj!.Active, hero.m_Shadow!.Scale.X < 0.01f));
    }

    [Fact]
    public void AffixEffectIsHiddenTogetherWithUnit()
    {
        const int RevivalWispMonsterId = 1301;
        var battle = new PresentationTestBattle(new MemorySource
        {
            ["Config/Json/BattlePrewordsConfig.json"] =
            """[{ "id": 1, "name": "Word_Ancient", "eff": "Glow" }]"""
        });
        // Links the monster's row to the affix with id 1. It has to be set before the monster is
        // created.
        DataManager.GetContainer<MonstersConfig>().GetData(RevivalWispMonsterId)!.word = 1;
        var helper = battle.Arena.CreateMonster(RevivalWispMonsterId, 7);
        // This monster has no shadow at all, so hiding and showing it must also work with null.
        Assert.Null(helper.m_Shadow);
        foreach (bool isHidden in (ReadOnlySpan<bool>)[false, true, false])
        {
            BattleHelper.AvatarShowAndHide(helper, !isHidden);
            battle.Arena.RunSteps();
            // The effect stays attached while hidden and is merely shrunk, so Find still returns
            // it and the scale decides.
            Assert.Equal(isHidden, helper.Avatar.m_RootTransform!.Find("Glow")!.Scale.X < 0.01f);
        }
    }

    /// <summary>
    /// Adds or removes the buff and leaves the display as it is, so callers run a step before they
    /// look at the result.
    /// </summary>
    private static void SetInvisible(BattleActor actor, bool isInvisible)
    {
        if (isInvisible)
            BuffControl.TryAddBuff(InvisibilityBuffId, 0, 0, actor, actor, false, null);
        else
            actor.BuffController.RemoveBuffWithIds([InvisibilityBuffId]);
    }
}
