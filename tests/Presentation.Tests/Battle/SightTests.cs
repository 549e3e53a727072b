/*
 * Checks when figures, shadows, the hero's ring and attached effects are visible if several
 * reasons to hide them overlap. Each test builds a Theatre, changes some visibility state, runs
 * steps so that the view can follow, and then reads the scene objects. A shadow counts as hidden
 * by its scale, not by an active flag.
 */
namespace Frameward.Presentation.Tests.Battle;

public class SightTests
{
    private const int Wisp = 1201, Unseen = 1024;

    [Fact]
    public void WhatHidesAnActorMayEndInAnyOrder()
    {
        var theatre = new Theatre();
        var (scene, hero) = (theatre.Arena.Scene, theatre.Arena.Hero);
        scene.SetSceneVisibleState(true);
        scene.ApplyHeroToSceneLayer(hero, LayerSceneTag.Layer1, false);
        var wisp = theatre.Arena.Monster(Wisp, 7);
        wisp.SetMasterId(hero.EntityIndex, hero.Type);

        // Each action hides the wisp when given true and takes back only its own cause when given
        // false.
        Action<bool>[] causes =
        [
            isHidden => BattleHelper.AvatarShowAndHide(wisp, !isHidden),
            isHidden => BattleQualitySetting.IsShowSelfSummons = !isHidden,
            isHidden => scene.ApplyHeroToSceneLayer(hero, isHidden ? LayerSceneTag.Layer2 : LayerSceneTag.Layer1, false),
            isHidden => MakeInvisible(wisp, isHidden),
        ];
        // The wisp stays on Layer1, so moving the hero to Layer2 separates the two and hides it.
        wisp.BattleUnitSceneTagData.tag = LayerSceneTag.Layer1;
        Assert.Equal((true, true), Seen());
        foreach (var first in causes)
        {
            // Each ordered pair is tried, 4 × 3 = 12 in all. The cause that began first ends
            // first, and the wisp must stay hidden until the second ends too.
            foreach (var second in causes.Where(other => other != first))
            {
                first(true);
                second(true);
                first(false);
                Assert.Equal((false, false), Seen());
                second(false);
                Assert.Equal((true, true), Seen());
            }
        }

        (bool Figure, bool Shadow) Seen()
        {
            theatre.Arena.Steps();
            return (wisp.Avatar.m_ModelObj!.ActiveInScene, wisp.m_Shadow!.Scale.X > 0.01f);
        }
    }

    [Fact]
    public void ThePlayerFindsHisInvisibleHeroByItsRing()
    {
        var theatre = new Theatre();
        var hero = theatre.Arena.Hero;
        MakeInvisible(hero, true);
        BattleHelper.AvatarShowAndHide(hero, false);
        theatre.Arena.Steps();
        Assert.InRange(hero.m_Shadow!.Scale.X, 0, 0.01f);
        BattleHelper.AvatarShowAndHide(hero, true);
        theatre.Arena.Steps();
        // The invisible hero has no model and no HUD, but the shadow object is at full scale 1:
        // this is the ring the player sees. Above, an explicit hide removed even that.
        Assert.Equal((false, false, 1), (hero.Avatar.m_ModelObj!.Active, hero.HudManager.IsShow, hero.m_Shadow.Scale.X));
        MakeInvisible(hero, false);
        theatre.Arena.Steps();
        Assert.Equal((true, true, 1), (hero.Avatar.m_ModelObj.Active, hero.HudManager.IsShow, hero.m_Shadow.Scale.X));
    }

    [Fact]
    public void AHeroWhoWaitsForItsTurnLeavesNoShadowOnTheStage()
    {
        var theatre = new Theatre();
        var hero = theatre.Arena.Hero;
        // Taking the heroes out of the scene must not stop the shadow from following the hidden
        // hero.
        theatre.Arena.Scene.ClearAllHeroBy3v3();
        hero.Show(false);
        theatre.Arena.Steps();
        Assert.Equal((false, true), (hero.Avatar.m_ModelObj!.Active, hero.m_Shadow!.Scale.X < 0.01f));
    }

    [Fact]
    public void TheEffectOfAWordGoesWithAFigureThatHasNoShadow()
    {
        const int Helper = 1301;
        var theatre = new Theatre(new MemorySource { ["Config/Json/BattlePrewordsConfig.json"] = """[{ "id": 1, "name": "Word_Ancient", "eff": "Glow" }]""" });
        // The word is set before the monster is created and matches id 1 in the file above, which
        // names the "Glow" effect.
        DataManager.GetContainer<MonstersConfig>().GetData(Helper)!.word = 1;
        var helper = theatre.Arena.Monster(Helper, 7);
        // Makes sure that the case is the intended one, a figure without a shadow.
        Assert.Null(helper.m_Shadow);
        // Shown, hidden and shown again, so the effect must also come back.
        foreach (bool isHidden in (ReadOnlySpan<bool>)[false, true, false])
        {
            BattleHelper.AvatarShowAndHide(helper, !isHidden);
            theatre.Arena.Steps();
            Assert.Equal(isHidden, helper.Avatar.m_RootTransform!.Find("Glow")!.Scale.X < 0.01f);
        }
    }

    private static void MakeInvisible(BattleActor actor, bool isInvisible)
    {
        // An invisible actor is one with the buff, and removing the buff by its id ends only this
        // cause.
        if (isInvisible)
            BuffControl.TryAddBuff(Unseen, 0, 0, actor, actor, false, null);
        else
            actor.BuffController.RemoveBuffWithIds([Unseen]);
    }
}
