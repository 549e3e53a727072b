namespace Frameward.Game.Battle.Units.Heroes;

// What a hero looks like: its weapon, its clips, its pet and its shadow.
public partial class BattleHero
{
    /// <summary>The battle dress was looked at when the opening black screen had ended.</summary>
    public bool IsCheckedBattleFashion { get; private set; }

    /// <summary>Shows over the hero that its player has lost the connection.</summary>
    public void OfflineStatus(bool isOnline) => SetHudVisible(HUD_TYPE.Reconnect, !isOnline);

    /// <summary>Every hero of the battle is there.</summary>
    public void AllHerosCreated() => BattlePet?.AllHeroCreated();

    public override string? GetBaseAnimClipName(string aniState)
    {
        var global = DataManager.GetContainer<BattleGlobalsConfig>().Global;
        return aniState switch
        {
            "action_idle" => ClipOf(IsAboveBirthY() ? JobConfig?.idleFlyAniNames : JobConfig?.idleAniNames),
            "action_run" => ClipOf(JobConfig?.runAniNames),
            "action_walk" => ClipOf(JobConfig?.walkAniNames),
            _ => InFolder(base.GetBaseAnimClipName(aniState)),
        };
    }

    public override string GetBaseAnimClipPath() => JobConfig?.aniClipPath ?? "";

    public override void AddShadow()
    {
        m_Shadow ??= SpawnShadow(IsMainActor() ? "EF_Common_JDGQ" : "EF_Common_JDGQ_1");
        base.AddShadow();
    }

    /// <summary>Lets the hero hold the weapon of its job.</summary>
    private void CheckWeapon() => BattleHelper.RefreshWeapon(this, DataManager.GetContainer<EquipsConfig>().GetData(JobConfig!.weaponEquipId), 0, 0);

    private void CreatePet()
    {
        if (ClientPlayer.IsPvp || m_PlayerData?.PetData?.battleShowPet is not { configId: not 0 } pet)
            return;
        BattlePet = new BattlePet();
        BattlePet.Create(pet, this);
    }
}
