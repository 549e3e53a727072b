using Frameward.Game.Battle.Flow.Modes;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Players;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.LevelFiles;
using Frameward.Game.Shell.LuaHost;
using Netprotocol;

namespace Frameward.Game.Battle.Flow.Entrances;

/// <summary>Creates the data for local battles. In online battles, the server sends this data.</summary>
public static class BattleFactory
{
    /// <summary>Creates the data for an entity from a scene file. For a monster spawn point, this includes the monster groups of all waves.</summary>
    public static BattleEntityInfo? CreateLocalEntityInfo(LevelSceneEntityDatabase? entityDatabase)
    {
        if (entityDatabase is not { } entity)
            return null;
        var info = new BattleEntityInfo { Id = entity.Globalid };
        switch (entity.Type)
        {
            case LevelSceneEntityType.MONSTER when entity is LevelSceneMonsterDatabase spawn:
                info.MonsterGroupList.Add(spawn.Waves.SelectMany(wave => wave.Groups).Select(CreateMonsterGroup).Where(group => group.MonsterList.Count > 0));
                break;
            case LevelSceneEntityType.NPC:
                info.NpcInfo = new NpcInfo { ConfigId = entity.Resid, BaseInfo = CreateEntityBaseInfo() };
                break;
            case LevelSceneEntityType.DESTRUCTIBLE:
                info.DestructInfo = new DestructInfo { ConfigId = entity.Resid, BaseInfo = CreateEntityBaseInfo() };
                break;
            case LevelSceneEntityType.REGION:
                info.RegionInfo = new RegionInfo { ConfigId = entity.Resid };
                break;
        }
        return info;
    }

    /// <summary>Replaces all players with a single test player, who uses the weapon and skills selected in the editor.</summary>
    /// <param name="first">Whether this is the first test player of the battle. If not, the skill buttons in the open battle view are refreshed.</param>
    public static void CreateTestPlayerData(int jobId, bool first)
    {
        if (ClientPlayer.BattleLevelInfo is not { } battle)
            return;
        var player = CreateDefaultPlayerInfo(jobId);
        int weaponId = BattleHelper.GetEditorPrefsWeaponId(jobId);
        if (weaponId == 0)
            weaponId = DataManager.GetContainer<JobsConfig>().GetData(jobId)?.weaponEquipId ?? 0;
        if (weaponId != 0 && DataManager.GetContainer<EquipsConfig>().GetData(weaponId) != null)
            player.Equips.Add(new EquipInfo { BaseInfo = new EquipBaseInfo { ConfigId = weaponId } });
        battle.PlayerList.Clear();
        battle.PlayerList.Add(player);
        BattlePlayerManager.Instance.InitPlayers();
        ApplySkillSettings(player, BattleHelper.GetEditorPrefsSkills(jobId));
        if (!first)
            RefreshSkillView();
    }

    /// <summary>
    /// Adds a hero to the running battle at the spawn position of the local player's hero. The hero is not added to <see cref="BattlePlayerManager"/>.
    /// </summary>
    public static void CreateFriendPlayerData(int jobId, bool first)
    {
        if (ClientPlayer.BattleLevelInfo is not { } info || BattleMain.Instance.Battle is not { } battle)
            return;
        var player = CreateDefaultPlayerInfo(jobId);
        info.PlayerList.Add(player);
        player.RoleBaseInfo.RoleId = (ulong)info.PlayerList.Count; // the views use it to find the HP bar of a hero
        var data = new PlayerData(player) { Seat = info.PlayerList.Count, Uid = (ulong)BattleHashDefine.CommonHash };
        if (BattlePlayerManager.Instance.GetMainPlayer()?.Hero?.PlayerData is { } own)
            data.BornPosition = own.BornPosition;
        battle.CreateHero(data, false);
    }

    public static void RefreshSkillView() => GameLuaBridge.BattleViewResetSkills();

    private static BattlePlayerInfo CreateDefaultPlayerInfo(int jobId) => new()
    {
        RoleBaseInfo = new BattleRoleBaseInfo { JobId = jobId, Level = 1 },
        EntityBaseInfo = new EntityBaseInfo { PosInfo = new MapPosInfo() },
    };

    private static void ApplySkillSettings(BattlePlayerInfo player, SkillSettingPage page)
    {
        BattleHelper.UpdateBattleEditorRoleSkills(page);
        if (BattlePlayerManager.Instance.GetMainPlayer()?.Data is not { } data)
            return;
        data.PassiveSkills = [.. page.passiveSkills];
        player.PassiveSkills.Add(page.passiveSkills); // replays store only this message, so it needs the passive skills too
        data.SkillMode = (SKILLPAGE_MODE)player.Mode;
        data.ResetComboSkill(page.isGroup ? page.groups : page.tiled);
    }

    private static MonsterGroupInfo CreateMonsterGroup(LevelSceneMonsterGroupDataBase group)
    {
        var info = new MonsterGroupInfo();
        foreach (int id in DataManager.GetContainer<MonsterGroupsConfig>().GetData(group.ID)?.monsters ?? [])
            if (DataManager.GetContainer<MonstersConfig>().GetData(id) != null)
                info.MonsterList.Add(new MonsterInfo { ConfigId = id, BaseInfo = CreateEntityBaseInfo() });
        return info;
    }

    private static EntityBaseInfo CreateEntityBaseInfo() => new() { Uid = (ulong)BattleHelper.GenBundleHash() };
}
