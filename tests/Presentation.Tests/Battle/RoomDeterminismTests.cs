using Netprotocol;

namespace Frameward.Presentation.Tests.Battle;

/// <summary>Checks that battles with regions, loot and portals are deterministic. For example, the result must be the same with and without graphics.</summary>
public class RoomDeterminismTests
{
    private const int BarklingMonsterId = 1001, FireRegionId = 202, PassageRegionId = 201;

    [Fact]
    public void RoomObjectsAreDeterministic() =>
        BattleDeterminismAssert.AssertSameResults(new ArenaSetup { Heroes = ["Blade", "Lamplighter"] }, arena =>
        {
            var (scene, level) = (arena.Scene, BattleMain.Instance.BattleLevel!);
            var monster = arena.CreateMonster(BarklingMonsterId, 6);
            var loot = new BattleDropInfo { Uid = monster.GetUid() };
            loot.Drops.AddRange(Enumerable.Range(0, 8).Select(i => new DropEntityInfo { Type = i % 2 == 0 ? 1 : 3, Id = 1, Count = 2 }));
            ClientPlayer.BattleLevelInfo!.DropList.Add(loot);
            monster.Attr.SetHp(1);
            scene.CreateRegion(FireRegionId, monster.GetPosition(), default)!.SetMasterId(arena.Hero.EntityIndex, ENTITY_TYPE.Hero);
            arena.RunSteps(200);
            Assert.NotEmpty(scene.GetAllDrops());

            // Link the only room to itself, so that the portal starts a transition.
            scene.Room.SetRightLink(scene.ID);
            scene.Room.InitLink();
            scene.CreatePortal(new LevelBattlePortalData
            {
                ConfigId = PassageRegionId,
                To = LevelScenePortalDirType.Right,
                position = new(5, 0, 0),
                radius = 3
            });
            // The portal opens around the heroes, so they must walk towards the next room.
            foreach (int seat in new[] { 0, 1 })
                arena.SendCommand(seat, new MoveFrame { Degree = 90_000, IsRun = true });
            arena.RunSteps(14);
            Assert.True(level.IsSceneTransfer);
            Assert.Empty(scene.GetAllDrops());
            Assert.Empty(arena.Errors);
        });
}
