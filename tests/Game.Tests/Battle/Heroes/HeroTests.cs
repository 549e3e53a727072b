/*
 * Checks the items, healing, revival, skill costs, weapon and pet of a hero in a simulated arena
 * with Blade in seat 0 and Lamplighter in seat 1. Tests call the hero directly or send a frame
 * command for a seat, and then run steps until the effect shows. Those that open the tea script
 * create a Lua host first, and others edit the config tables of DataManager before the hero or
 * command that depends on them. CreateHeroWithTwoHealingItems supplies the hero for the tests
 * about competing items.
 */
using Netprotocol;

namespace Frameward.Game.Tests.Battle.Heroes;

/// <summary>Tests the items, revival, weapon and pet of a hero.</summary>
public class HeroTests
{
    private const int HealingItemId = 1, ReviveCoinItemId = 2, TeaScriptId = 108;

    private readonly Arena _arena = new(new ArenaSetup { Heroes = ["Blade", "Lamplighter"] });

    private BattleHero Hero => _arena.Hero;
    private BattleHero Ally => _arena.GetHero(1);

    [Fact]
    public void HealingItemIsRejectedAtFullHpOrOnCooldown()
    {
        // One step runs before the tea is tried, and the refusal must then name the full HP.
        _arena.RunSteps();
        var tea = Hero.GetItem(HealingItemId)!;
        Assert.False(tea.CanUse(out string tip, out _));
        Assert.Equal("MaxHpNow", tip);

        Hero.Attr.SetHp(1000);
        // The lock stands for a request under way. The reply with Ret 1 has to lift it without
        // making the tea unusable, and the second reply leads to the actual use.
        tea.IsNetLock = true;
        Hero.OnReceiveUseItem(new UseItemInBattleRspNet { ConfigId = HealingItemId, Ret = 1 });
        Assert.True(tea.CanUse(out _, out _));

        Hero.OnReceiveUseItem(new UseItemInBattleRspNet { ConfigId = HealingItemId });
        Assert.True(_arena.RunStepsUntil(() => tea.Count == 4, 5));
        Assert.True(Hero.SkillController.IsInSkillAction());
        Assert.False(tea.CanUse(out _, out _));
        // The tea has to become usable again within 15000 ms, converted here to steps.
        Assert.True(_arena.RunStepsUntil(() => tea.CanUse(out _, out _), 15000 / Arena.StepMs));

        // With the cooldown over, the empty stack has to be the reason given.
        tea.Count = 0;
        Assert.False(tea.CanUse(out _, out var reason));
        Assert.Equal(BATTLEITEM_USE_FAIL_REASON.Count, reason);
    }

    /// <summary>A cup of tea restores 18 % of the HP, in addition to the light of a lantern ward and to an earlier cup.</summary>
    [Fact]
    public void TeaHealsInAdditionToOtherRecovery()
    {
        const int lanternLightBuffId = 1501;
        // The tea's effect is a script, so the host and its Lua state have to exist before
        // OpenPandora is called.
        new SceneObject("Application").Add<TestScriptHost>().CreateLua();
        int lightOnly = MeasureHealing(hasLight: true, cups: 0);
        // The light alone is measured first and its result reused below, so the sum holds for any
        // value in this range: 17 with light alone requires 35 with a cup.
        Assert.InRange(lightOnly, 16, 18);
        Assert.Equal(lightOnly + 18, MeasureHealing(hasLight: true, cups: 1));
        Assert.Equal(36, MeasureHealing(hasLight: false, cups: 2));

        // Returns the restored HP in percent of the maximum.
        int MeasureHealing(bool hasLight, int cups)
        {
            // With a maximum of 100,000 one percent is 1000 HP. Starting from 10 % leaves room for
            // everything measured, as two cups end at 46 % and are not cut off at the maximum.
            // Setting the HP anew also lets the same hero serve all three measurements.
            TestHit.SetMaxAndCurrentHp(Hero, 100_000);
            Hero.Attr.SetHp(10_000);
            if (hasLight)
                BuffControl.TryAddBuff(lanternLightBuffId, 0, 0, Hero, Hero, false, null);
            _arena.RunSteps(10);
            for (int cup = 0; cup < cups; cup++)
            {
                Hero.PandoraController.OpenPandora(Hero, TeaScriptId);
                _arena.RunSteps(100);
            }
            // The HP is read after a long wait because the recovery arrives over time and not at
            // once.
            _arena.RunSteps(300);
            // Integer division drops fractions, so 17,999 restored HP count as 17.
            return (Hero.Attr.HP - 10_000) / 1000;
        }
    }

    /// <summary>
    /// The second level has to yield a quarter of the usual healing: 4500 of 100,000 HP where the
    /// first gives 18,000.
    /// </summary>
    [Theory]
    [InlineData(1001, 18)]
    [InlineData(2001, 4.5)]
    public void TeaHealsLessInPvp(int levelId, double expectedPercent)
    {
        new SceneObject("Application").Add<TestScriptHost>().CreateLua();
        // The level is fixed when an arena is built, so this test needs one of its own for each
        // row.
        var arena = new Arena(new ArenaSetup { Heroes = ["Blade", "Lamplighter"], LevelId = levelId });
        var hero = arena.Hero;
        TestHit.SetMaxAndCurrentHp(hero, 100_000);
        hero.Attr.SetHp(10_000);
        hero.PandoraController.OpenPandora(hero, TeaScriptId);
        arena.RunSteps(300);
        // One decimal place is kept because the expected 4.5 would be lost in whole percents.
        Assert.Equal(expectedPercent, Math.Round(100.0 * (hero.Attr.HP - 10_000) / hero.Attr.GetMaxHp(), 1));
    }

    /// <summary>
    /// At exactly 30 % no request is made and one HP lower the hero in seat 0 makes one. The hero
    /// in seat 1 makes none even there, although its automatic use is switched on as well.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(0, -1, 1)]
    [InlineData(1, -1, 0)]
    public void LocalHeroRequestsHealingItemAtLowHp(int seat, int hpAboveThreshold, int expectedRequests)
    {
        var hero = _arena.GetHero(seat);
        hero.PlayerData!.IsAutoUseHp = true;
        int requestCount = 0;
        // Requests are recognized by their log text, so this count depends on the wording of that
        // message.
        Log.Received += line => requestCount += line.Text.Contains($"req use item: {HealingItemId}") ? 1 : 0;

        // The threshold is rounded down as an integer. ChangeHp expects a difference, so the
        // current HP is subtracted from this target.
        int hp = hero.Attr.GetMaxHp() * 30 / 100 + hpAboveThreshold;
        hero.Attr.ChangeHp(hp - hero.Attr.HP, 0, new HPChangeInfo(HP_CHANGE_TYPE.Battle, 0, DAMAGE_TYPE.None), false, true, false);
        Assert.Equal(expectedRequests, requestCount);
    }

    [Theory]
    [InlineData(300, 0, 300)]
    [InlineData(0, 1000, 0)] // 0 HP would kill the hero again
    public void ReducedStartHpAlsoAppliesAfterRevival(int rate, int reductionInThousandths, int expectedThousandths)
    {
        int max = Hero.Attr.GetMaxHp();
        // The hero dies before the reductions are set, so it is the revival that has to apply
        // them.
        Hero.ForceKill();
        (Hero.EnterBattleReduceHPRate, Hero.EnterBattleReduceHP) = (rate, max * reductionInThousandths / 1000); // set by equipment scripts
        Hero.Rebirth();
        // A maximum of 20,000 gives 20,000 * 300 / 1000 = 6000 in the first row. In the second the
        // reduction equals the whole maximum, and the result has to stop at 1.
        Assert.Equal((true, Math.Max(max * expectedThousandths / 1000, 1)), (Hero.IsAlive(), Hero.Attr.HP));
    }

    [Fact]
    public void LayerChangeKeepsHpEvenIfScriptsReduceStartHp()
    {
        Hero.Attr.SetHp(5000);
        // The listener acts like a script that lowers the HP when the random effects are applied.
        // The 5000 from before the refresh has to prevail over its 3000.
        Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnRandEffectsApplyFinish, (_, _) => Hero.Attr.SetHp(3000));
        Hero.TransferSceneLayerRefresh();
        Assert.Equal(5000, Hero.Attr.HP);
    }

    [Fact]
    public void DebugCommandForMaxHpKeepsHeroAlive()
    {
        BattleManager.Instance.ToolClearAndSetAttr(0, (int)BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.MaxHp, 5000);
        // No step runs in between, so the HP has to match the new maximum as soon as the command
        // returns.
        Assert.Equal((Hero.Attr.GetMaxHp(), true), (Hero.Attr.HP, Hero.Attr.HP >= 5000 && Hero.Attr.IsPrepareMaxHpChange));
    }

    [Fact]
    public void OnlyOneKindOfHealingItemIsRequestedAtOnce()
    {
        var hero = CreateHeroWithTwoHealingItems();
        // The lock marks the first item as requested. At 1000 HP the automatic check would
        // otherwise have reason to ask for healing, and it must not turn to the second item.
        hero.Items[0].IsNetLock = true;
        hero.Attr.SetHp(1000);
        hero.CheckAutoUseHpItem();
        Assert.False(hero.Items[1].IsNetLock);
    }

    [Fact]
    public void ItemButtonAlwaysShowsFirstHealingItem()
    {
        var scripts = (TestScriptHost)ApplicationHost.Instance!;
        // Replacing the Lua function with a recorder has to happen before the items are used, or
        // their calls would be missed.
        scripts.CreateLua().DoString("CsharpBridge.BattleViewUpdateItem = note");
        var hero = CreateHeroWithTwoHealingItems();
        hero.Items[0].Use();
        hero.Items[1].Use();
        // Both items are used but one call is recorded, the one for the first item, whose count
        // went from 3 to 2.
        Assert.Equal($"{HealingItemId} 2 15000", scripts.TakeRecordedCalls());
    }

    [Fact]
    public void ReviveCoinRevivesAlly()
    {
        var ember = Hero.GetItem(BATTLEITEM_MAINTYPE.RebornCoin)!;
        Assert.False(ember.CanUse(out string tip, out _, Ally.GetUid()));
        Assert.Equal("CantRebirth", tip);

        Ally.ForceKill();
        // The ally's pet disappears some time after the death. Waiting for it makes the later
        // check for a visible pet prove that the revival brought it back.
        Assert.True(_arena.RunStepsUntil(() => !Ally.BattlePet!.Avatar.IsShow, 200));
        Assert.True(ember.CanUse(out _, out _, Ally.GetUid()));
        // The command names just the item, so the ally has to be entered as target beforehand. A
        // successful use clears the list.
        ember.m_AffectTargets.Add(Ally);
        _arena.SendCommand(0, new UseItemFrame { ConfigId = ReviveCoinItemId });
        Assert.True(_arena.RunStepsUntil(Ally.IsAlive, 5));
        Assert.Equal((2, 2, true), (ember.Count, BattleMain.Instance.LevelData!.GetLevelRebornNumLeft(), Ally.BattlePet!.Avatar.IsShow));
        Assert.Empty(ember.m_AffectTargets);

        // The revived ally is still protected, so this kill must not cost it any HP.
        Ally.SuperKill(true, false);
        Assert.Equal(Ally.Attr.GetMaxHp(), Ally.Attr.HP);
        Assert.Equal(Ally.EntityIndex, Assert.Single(_arena.Scene.GetAllMonster()).MasterId);
        // The additional step covers the remainder lost in the division, so that the full 3000 ms
        // have passed.
        _arena.RunSteps(3000 / Arena.StepMs + 1);
        Assert.False(Ally.IsRebirthProtect);
        Assert.Empty(_arena.Errors);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void UntargetedReviveCoinRequiresDeadHero(bool isAnyHeroDead)
    {
        // The coin gets a skill so that the test can see from the skill controller whether it was
        // used.
        DataManager.GetContainer<ItemsConfig>().GetData(ReviveCoinItemId)!.triggerSkillId = 51000;
        _arena.RunSteps();
        if (isAnyHeroDead)
            Hero.ForceKill();

        _arena.SendCommand(1, new UseItemFrame { ConfigId = ReviveCoinItemId });
        _arena.RunSteps(3);
        // No target is set, so even a successful use leaves the hero dead: the skill runs and one
        // of three coins is spent. Without a dead hero the command changes nothing.
        Assert.Equal((isAnyHeroDead, isAnyHeroDead, isAnyHeroDead ? 2 : 3),
            (Ally.SkillController.IsInSkillAction(), Hero.IsDead(), Ally.GetItem(ReviveCoinItemId)!.Count));
    }

    [Fact]
    public void ItemCastsItsSkillInComboWindowOfAttack()
    {
        DataManager.GetContainer<ItemsConfig>().GetData(ReviveCoinItemId)!.triggerSkillId = 51000;
        _arena.RunSteps(40); // until the spawn animations have ended
        // A coin without a target is refused while everybody lives, so somebody has to be dead for
        // the skill to be cast at all.
        Hero.ForceKill();
        _arena.SendCommand(1, new FreeSkillFrame());
        // The item is used at the moment when the running attack may be broken off for a combo.
        // Sent earlier, the command would test a different situation.
        Assert.True(_arena.RunStepsUntil(() => Ally.SkillController is { CurFreeComboSkill: not null } control && control.CanBreakAndEnterCombo(0), 30));
        _arena.SendCommand(1, new UseItemFrame { ConfigId = ReviveCoinItemId });
        _arena.RunSteps();
        // After a single step the item's skill has to have replaced the attack.
        Assert.Equal("Item_Tea", Ally.SkillController.GetSkillActionName());
    }

    [Fact]
    public void DeadHeroDoesNotConsumeHealingItem()
    {
        var tea = Hero.GetItem(BATTLEITEM_MAINTYPE.Medicine)!;
        int count = tea.Count;
        tea.IsNetLock = true;
        Hero.ForceKill();
        _arena.SendCommand(0, new UseItemFrame { ConfigId = tea.ConfigId });
        _arena.RunSteps();
        // The command is dropped without cost or cooldown, but it still has to release the lock
        // set above.
        Assert.Equal((count, 0, false), (tea.Count, tea.m_CurCd, tea.IsNetLock));
    }

    [Fact]
    public void RevivalProtectionEndsDespiteInvalidSummonId()
    {
        // This id belongs to no monster. The summon fails with the one error expected below, and
        // the protection has to end without the monster.
        DataManager.GetContainer<BattleGlobalsConfig>().Global.heroRebirthMonster = 77;
        Hero.ForceKill();
        Hero.Rebirth();
        Assert.True(_arena.RunStepsUntil(() => !Hero.IsRebirthProtect, 100));
        Assert.Equal(["Summon nonexistent Monster: 77"], _arena.Errors);
    }

    [Fact]
    public void ResetRestoresHpAndPosition()
    {
        // The position is read before the hero is moved, as the reset has to return to it.
        var startPosition = Hero.GetPosition();
        Hero.SetPosition(new FVector3(9f, 0, 2), true);
        Hero.Attr.SetHp(1234);
        Hero.ResetAllData();
        Assert.Equal((Hero.Attr.GetMaxHp(), startPosition, false), (Hero.Attr.HP, Hero.GetPosition(), Hero.IsRebirthProtect));
    }

    [Fact]
    public void SceneLayerChangeKeepsHp()
    {
        Hero.Attr.SetHp(1234);
        Hero.TransferSceneLayerRefresh();
        Assert.Equal(1234, Hero.Attr.HP);
        // The second half covers a dead hero: the refresh must keep its 0 HP and not bring it back
        // to life.
        Hero.ForceKill();
        Hero.TransferSceneLayerRefresh();
        Assert.Equal((true, 0), (Hero.IsDead(), Hero.Attr.HP));
    }

    [Fact]
    public void SkillCostsAreTakenFromSkillItemStacks()
    {
        var global = DataManager.GetContainer<BattleGlobalsConfig>().Global;
        (global.skillCostItems, global.cultivateItems, global.itemspecial01s) = ([4, 5], [5], [new() { id = 6, type = 1 }]);
        var player = new PlayerData(HeroFiles.Load("Blade")!) { m_ItemList = [new(4, 3, 0, 3), new(HealingItemId, 1, 0, 1), new(4, 2, 0, 2)] };
        var hero = _arena.Scene.CreateHero(player, false);
        var reportedCosts = new List<(int, int)>();
        hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaSkillCostItems, (_, args) => reportedCosts.Add((args[0].Int, args[1].Int)));

        // The stacks of 3 and 2 are not added up for one payment, so a cost of 4 is refused.
        Assert.False(hero.SpendSkillItem(4, 4));
        Assert.True(hero.SpendSkillItem(4, 1) && hero.SpendSkillItem(6, 9) && hero.SpendSkillItemTrain(4, 9) && hero.SpendSkillItemTrain(5, 9));
        hero.SpendExtraSkillItem(4, 2);
        // Making item 4 special in the middle of the test changes how it is paid: 9 pieces are
        // reported although one is left, and the stacks stay as they are.
        global.itemspecial01s = [new() { id = 4, type = 1 }];
        hero.SpendExtraSkillItem(4, 9);

        Assert.Equal([(4, 1), (6, 9), (5, 9), (4, 1), (4, 2), (4, 9)], reportedCosts);
        // The ordinary payments took 1 + 1 + 2 = 4 of the 5 pieces, and one remains in the second
        // stack.
        Assert.Equal([0, 1], hero.SkillCostItems.Select(stack => stack.Count));
        Assert.Equal(HealingItemId, Assert.Single(hero.Items).ConfigId);
    }

    [Fact]
    public void DefaultWeaponCanChangeAppearance()
    {
        var record = HeroFiles.Load("Blade")!;
        record.Equips.Clear();
        var shapes = DataManager.GetContainer<WeaponShapeTypesConfig>();
        shapes.GetData(2)!.m_runAnis = ["dash"];
        var hero = _arena.Scene.CreateHero(new PlayerData(record), false);
        // The weapon is counted after a reset, so the test also fails if the reset hands out
        // another one.
        hero.ResetAllData();
        Assert.Equal((1, false), (Assert.Single(hero.Equips).EquipConfig.id, hero.Weapon!.IsAttrInvoke));

        hero.ChangeWeaponShapeType(2);
        // The recovery is timed: the second shape and its run clip stay for now and have to be
        // gone after the three steps below.
        hero.RecoverWeaponWithTime(64, hero.Weapon.DisplayEquipConfig);
        Assert.Equal((2, "humanoid/dash"), (hero.Weapon.DisplayEquipConfig.id, hero.GetBaseAnimClipName("action_run")));
        _arena.RunSteps(3);
        Assert.Equal((false, "humanoid/run"), (hero.IsContainsWeaponTimeChange(), hero.GetBaseAnimClipName("action_run")));
    }

    [Fact]
    public void RunningHeroWithPetDoesNotAllocate()
    {
        // The two unmeasured runs take up the allocations of first use in both directions. Each
        // run ends at rest, so the measured one starts under the same conditions.
        Run(90_000);
        Run(-90_000);
        Assert.Equal(0, AllocationCounter.CountAllocatedBytes(() => Run(90_000)));

        void Run(int degree)
        {
            Hero.OnMoveCommand(degree, true);
            _arena.RunSteps(60);
            Hero.OnStopCommand();
            _arena.RunSteps(60);
        }
    }

    [Fact]
    public void PetStopsDuringSkillAndThenFollowsOwner()
    {
        var pet = Hero.BattlePet!;
        // The pet must have finished an initial walk before its place is noted, or it could still
        // be moving when the skill starts.
        Assert.True(_arena.RunStepsUntil(() => pet.IsFollow) && _arena.RunStepsUntil(() => !pet.IsFollow));
        var place = pet.GetPosition();
        // The owner is moved away first, so the pet has a reason to walk and it is the skill that
        // holds it in place.
        Hero.SetPosition(new FVector3(15f, 0, 0), true);

        pet.FreeSkill();
        _arena.RunSteps(5);
        Assert.Equal(place, pet.GetPosition());
        // Resting beyond 13.9 means that the pet has come within about 1.1 of its owner at 15.
        Assert.True(_arena.RunStepsUntil(() => pet.GetPosition().fx > 13.9f && !pet.IsFollow, 200));
        Assert.Equal(SKILL_STEP.None, pet.SkillController.Step);
    }

    private BattleHero CreateHeroWithTwoHealingItems()
    {
        const int OtherHealingItemId = 9;
        var items = DataManager.GetContainer<ItemsConfig>();
        // The copy has to be deep, because its id is changed next and the entry of the first item
        // must keep its own.
        var other = BattleHelper.DeepClone(items.GetData(HealingItemId)!);
        other.id = OtherHealingItemId;
        items.GetDatas().Add(OtherHealingItemId, other);
        // The order of this list decides which item counts as the first, and the tests rely on
        // HealingItemId being at index 0.
        var player = new PlayerData(HeroFiles.Load("Blade")!) { m_ItemList = [new(HealingItemId, 3, 0, 3), new(OtherHealingItemId, 3, 0, 3)], IsAutoUseHp = true };
        return _arena.Scene.CreateHero(player, true);
    }
}
