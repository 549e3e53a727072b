/*
 * Puts two heroes, Blade in seat 0 and Lamplighter in seat 1, into a simulated arena and checks
 * what happens to their items, HP, weapon and pet. A test acts by calling the hero directly or by
 * sending a frame command for a seat, then lets the arena step, since commands, cooldowns and
 * timers take effect as steps pass. Several tests first change a shared config table from
 * DataManager, and this has to come before the hero, command or rebirth that reads it.
 */
using Netprotocol;

namespace Frameward.Game.Tests.Battle.Heroes;

/// <summary>A hero's items, its death and rebirth, its weapon and its pet.</summary>
public class HeroLifeTests
{
    private const int Tea = 1, Ember = 2;

    /// <summary>
    /// xUnit builds a new instance of the class for each test case, so a hero killed or moved in
    /// one case does not carry over to the next.
    /// </summary>
    private readonly Arena _arena = new(new ArenaSetup { Heroes = ["Blade", "Lamplighter"] });

    private BattleHero Hero => _arena.Hero;
    private BattleHero Friend => _arena.HeroAt(1);

    [Fact]
    public void TeaIsRefusedAtFullHpCastsItsSkillAndCoolsDown()
    {
        _arena.Steps();
        var tea = Hero.GetItem(Tea)!;
        Assert.False(tea.CanUse(out string tip, out _));
        Assert.Equal("MaxHpNow", tip);

        // HP has to drop first, because at full HP the tea is refused whatever its lock or
        // cooldown.
        Hero.Attr.SetHp(1000);
        tea.IsNetLock = true;
        // A reply with Ret 1 has to release the lock and leave the tea usable at once. The reply
        // without Ret further down is the one that leads to the use.
        Hero.OnReceiveUseItem(new UseItemInBattleRspNet { ConfigId = Tea, Ret = 1 });
        Assert.True(tea.CanUse(out _, out _));

        Hero.OnReceiveUseItem(new UseItemInBattleRspNet { ConfigId = Tea });
        Assert.True(_arena.StepsUntil(() => tea.Count == 4, 5));
        Assert.True(Hero.SkillController.IsInSkillAction());
        Assert.False(tea.CanUse(out _, out _));
        // The cooldown has to end within 15000 divided by the step length, so the limit follows if
        // the step length changes.
        Assert.True(_arena.StepsUntil(() => tea.CanUse(out _, out _), 15000 / Arena.Step));

        // The cooldown has just run out, so the empty stack is what the reported reason has to
        // name.
        tea.Count = 0;
        Assert.False(tea.CanUse(out _, out var reason));
        Assert.Equal(BATTLEITEM_USE_FAIL_REASON.Count, reason);
    }

    /// <summary>
    /// The rows hold the seat, the HP relative to the 30 % line and the expected requests. Exactly
    /// on the line nothing is asked, one HP below it seat 0 asks once, and seat 1 stays silent at
    /// the same HP.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(0, -1, 1)]
    [InlineData(1, -1, 0)]
    public void OnlyTheOwnHeroAsksForTeaAndOnlyBelowItsPlayersLine(int seat, int aboveLine, int requests)
    {
        var hero = _arena.HeroAt(seat);
        hero.PlayerData!.IsAutoUseHp = true;
        int asked = 0;
        Log.Received += line => asked += line.Text.Contains($"req use item: {Tea}") ? 1 : 0;

        // Integer division rounds the line down: a maximum of 1234 gives 370, so the rows land on
        // 370 or 369. ChangeHp takes a difference, hence the subtraction of the current HP.
        int hp = hero.Attr.GetMaxHp() * 30 / 100 + aboveLine;
        hero.Attr.ChangeHp(hp - hero.Attr.HP, 0, new HPChangeInfo(HP_CHANGE_TYPE.Battle, 0, DAMAGE_TYPE.None), false, true, false);
        Assert.Equal(requests, asked);
    }

    [Fact]
    public void AnEmberBringsAFriendBackWhoIsSafeForAWhile()
    {
        var ember = Hero.GetItem(BATTLEITEM_MAINTYPE.RebornCoin)!;
        Assert.False(ember.CanUse(out string tip, out _, Friend.GetUid()));
        Assert.Equal("CantRebirth", tip);

        Friend.ForceKill();
        // Waiting for the dead friend's pet to vanish gives meaning to the later check that it is
        // shown again.
        Assert.True(_arena.StepsUntil(() => !Friend.BattlePet!.Avatar.IsShow, 200));
        Assert.True(ember.CanUse(out _, out _, Friend.GetUid()));
        // The target is put on the item itself, as the command carries just the item id. Using the
        // ember has to empty this list again.
        ember.m_AffectTargets.Add(Friend);
        _arena.Command(0, new UseItemFrame { ConfigId = Ember });
        Assert.True(_arena.StepsUntil(Friend.IsAlive, 5));
        Assert.Equal((2, 2, true), (ember.Count, BattleMain.Instance.LevelData!.GetLevelRebornNumLeft(), Friend.BattlePet!.Avatar.IsShow));
        Assert.Empty(ember.m_AffectTargets);

        // The friend is still protected here, so even SuperKill must leave its HP at the maximum.
        Friend.SuperKill(true, false);
        Assert.Equal(Friend.Attr.GetMaxHp(), Friend.Attr.HP);
        Assert.Equal(Friend.EntityIndex, Assert.Single(_arena.Scene.GetAllMonster()).MasterId);
        // The extra step makes up for the remainder that the integer division drops.
        _arena.Steps(3000 / Arena.Step + 1);
        Assert.False(Friend.IsRebirthProtect);
        Assert.Empty(_arena.Errors);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ACoinIsSpentAndItsSkillRunsWithoutItsTargetWheneverSomebodyIsDead(bool isSomebodyDead)
    {
        // With a skill attached to the ember, IsInSkillAction shows whether the coin was really
        // used.
        DataManager.GetContainer<ItemsConfig>().GetData(Ember)!.triggerSkillId = 51000;
        _arena.Steps();
        if (isSomebodyDead)
            Hero.ForceKill();

        _arena.Command(1, new UseItemFrame { ConfigId = Ember });
        _arena.Steps(3);
        // With a dead hero the skill runs and the coins go from 3 to 2, yet the hero stays dead
        // because no target was named. With nobody dead, nothing is cast or spent.
        Assert.Equal((isSomebodyDead, isSomebodyDead, isSomebodyDead ? 2 : 3),
            (Friend.SkillController.IsInSkillAction(), Hero.IsDead(), Friend.GetItem(Ember)!.Count));
    }

    [Fact]
    public void TheTeaOfWhoDiesBeforeItArrivesIsKept()
    {
        var tea = Hero.GetItem(BATTLEITEM_MAINTYPE.Medicine)!;
        int count = tea.Count;
        // The lock imitates a request under way. The late command has to clear it although it
        // spends no cup and starts no cooldown.
        tea.IsNetLock = true;
        Hero.ForceKill();
        _arena.Command(0, new UseItemFrame { ConfigId = tea.ConfigId });
        _arena.Steps();
        Assert.Equal((count, 0, false), (tea.Count, tea.m_CurCd, tea.IsNetLock));
    }

    [Fact]
    public void TheProtectionOfRebirthEndsEvenWithoutItsMonster()
    {
        // No monster has this id, so the summon fails and the protection has to run out by itself.
        DataManager.GetContainer<BattleGlobalsConfig>().Global.heroRebirthMonster = 77;
        Hero.ForceKill();
        Hero.Rebirth();
        Assert.True(_arena.StepsUntil(() => !Hero.IsRebirthProtect, 100));
        Assert.Equal(["Summon nonexistent Monster: 77"], _arena.Errors);
    }

    [Fact]
    public void AResetHealsAndPutsBackWhileAChangeOfLayerKeepsTheWounds()
    {
        var born = Hero.GetPosition();
        Hero.SetPosition(new FVector3(9f, 0, 2), true);
        Hero.Attr.SetHp(1234);

        // The refresh is checked before the reset, since the reset would wipe out the 1234 HP it
        // is meant to keep.
        Hero.TransferSceneLayerRefresh();
        Assert.Equal(1234, Hero.Attr.HP);
        Hero.ResetAllData();
        Assert.Equal((Hero.Attr.GetMaxHp(), born, false), (Hero.Attr.HP, Hero.GetPosition(), Hero.IsRebirthProtect));
    }

    [Fact]
    public void SkillsPayFromTheirOwnStacks()
    {
        var global = DataManager.GetContainer<BattleGlobalsConfig>().Global;
        (global.skillCostItems, global.cultivateItems, global.itemspecial01s) = ([4, 5], [5], [new() { id = 6, type = 1 }]);
        var player = new PlayerData(HeroRecords.Load("Blade")!) { m_ItemList = [new(4, 3, 0, 3), new(Tea, 1, 0, 1), new(4, 2, 0, 2)] };
        var hero = _arena.Scene.CreateHero(player, false);
        var paid = new List<(int, int)>();
        hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaSkillCostItems, (_, args) => paid.Add((args[0].Int, args[1].Int)));

        // Neither stack covers 4 alone, although 3 and 2 make 5 together, so the payment is
        // refused.
        Assert.False(hero.SpendSkillItem(4, 4));
        Assert.True(hero.SpendSkillItem(4, 1) && hero.SpendSkillItem(6, 9) && hero.SpendSkillItemTrain(4, 9) && hero.SpendSkillItemTrain(5, 9));
        hero.SpendExtraSkillItem(4, 2);

        // Items 5 and 6 are reported as paid although the player carries neither, and the training
        // cost of item 4 goes unreported. Item 4 loses 1 + 1 + 2 = 4 of its 5 pieces, which leaves
        // the single one checked below.
        Assert.Equal([(4, 1), (6, 9), (5, 9), (4, 1), (4, 2)], paid);
        Assert.Equal([0, 1], hero.SkillCostItems.Select(stack => stack.Count));
        Assert.Equal(Tea, Assert.Single(hero.Items).ConfigId);
    }

    [Fact]
    public void AHeroWithoutAWeaponGetsThatOfItsJobOnceAndCanReshapeIt()
    {
        var record = HeroRecords.Load("Blade")!;
        record.Equips.Clear();
        var shapes = DataManager.GetContainer<WeaponShapeTypesConfig>();
        shapes.GetData(2)!.m_runAnis = ["dash"];
        var hero = _arena.Scene.CreateHero(new PlayerData(record), false);
        // The reset runs before the count of weapons is checked, so a second default weapon added
        // by it would fail the test.
        hero.ResetAllData();
        Assert.Equal((1, false), (Assert.Single(hero.Equips).EquipConfig.id, hero.Weapon!.IsAttrInvoke));

        hero.ChangeWeaponShapeType(2);
        hero.RecoverWeaponWithTime(64);
        Assert.Equal((2, "humanoid/dash"), (hero.Weapon.DisplayEquipConfig.id, hero.GetBaseAnimClipName("action_run")));
        // Three steps outlast the 64 given to RecoverWeaponWithTime, after which the clip of the
        // default shape is back.
        _arena.Steps(3);
        Assert.Equal((false, "humanoid/run"), (hero.IsContainsWeaponTimeChange(), hero.GetBaseAnimClipName("action_run")));
    }

    [Fact]
    public void HeroesThatRunWithTheirPetsAllocateNothing()
    {
        // Both directions are run once unmeasured, so that allocations made on first use do not
        // count against the measured run.
        Run(90_000);
        Run(-90_000);
        Assert.Equal(0, Garbage.Of(() => Run(90_000)));

        void Run(int degree)
        {
            Hero.OnMoveCommand(degree, true);
            _arena.Steps(60);
            Hero.OnStopCommand();
            _arena.Steps(60);
        }
    }

    [Fact]
    public void APetWaitsWhileItPlaysItsTrickAndThenCatchesUp()
    {
        var pet = Hero.BattlePet!;
        // The pet has to start following and come to rest first, otherwise its place would change
        // for reasons unrelated to the trick.
        Assert.True(_arena.StepsUntil(() => pet.IsFollow) && _arena.StepsUntil(() => !pet.IsFollow));
        var place = pet.GetPosition();
        Hero.SetPosition(new FVector3(15f, 0, 0), true);

        pet.FreeSkill();
        _arena.Steps(5);
        Assert.Equal(place, pet.GetPosition());
        // The owner stands at 15, so the pet has to end its walk within about 1.1 of it.
        Assert.True(_arena.StepsUntil(() => pet.GetPosition().fx > 13.9f && !pet.IsFollow, 200));
        Assert.Equal(SKILL_STEP.None, pet.SkillController.Step);
    }
}
