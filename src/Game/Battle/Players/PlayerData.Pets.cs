/*
 * Turns the pet section of the server's player info into PetData and adds the pets' share to
 * FightScore. ReadPets creates the container, builds each pet with its level, equipment and
 * awakening bonuses, then adds suit bonuses and finally those of each equipment entry. Pets refer
 * to their equipment by uid.
 */
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Pets;
using Netprotocol;

namespace Frameward.Game.Battle.Players;

// The player's pets and their equipment.
public partial class PlayerData
{
    public PetCombineData? PetData;

    /// <summary>Adds the bonuses of all awakening levels that the pet's equipment has reached.</summary>
    public void PetEquipAwaken(BattlePetInfo pet)
    {
        // Without a row for the current level, nothing is added, even if lower levels have rows.
        var awakenings = DataManager.GetContainer<PetEquipAwakensConfig>();
        if (PetData == null || awakenings.GetData(pet.equipConfigId, pet.awakenLv) is not { } currentAwakening)
            return;
        if (currentAwakening.battleIdleAniNames is { Length: > 0 })
            pet.idleAniNames = currentAwakening.battleIdleAniNames;
        // Attributes accumulate over levels, while the idle animations come from the current level
        // only. At awakenLv 3, the rows for 3, 2 and 1 are added, and a missing lower row is
        // skipped.
        for (int level = pet.awakenLv; level > 0; level--)
        {
            if (awakenings.GetData(pet.equipConfigId, level) is not { } row)
                continue;
            if (row.attr > 0)
                PetData.equipAttrList.Add(row.attr);
            PetData.wordEntiyList.AddRange(row.randAttrs ?? []);
        }
    }

    private void ReadPets(BattlePlayerInfo playerInfo)
    {
        // Must be assigned before the loop, because PetEquipAwaken writes to this field and
        // returns early while it is null.
        PetData = new PetCombineData();
        foreach (var info in playerInfo.Pets)
        {
            var pet = CreatePetAndAddBonuses(info, playerInfo, PetData);
            PetData.petList.Add(pet);
            if (pet.uid == playerInfo.FollowPet)
                PetData.battleShowPet = pet;
        }
        foreach (var worn in playerInfo.PetSuitNums)
            foreach (var bonus in DataManager.GetContainer<PetEquipSuitsConfig>().GetData(worn.SuitId)?.attrs ?? [])
                if (bonus.num <= worn.Num)
                    PetData.suitRandList.Add(bonus.id);
        foreach (var equip in playerInfo.PetEquips)
            AddPetEquipmentBonuses(equip, PetData);
    }

    private BattlePetInfo CreatePetAndAddBonuses(PetBaseInfo info, BattlePlayerInfo playerInfo, PetCombineData pets)
    {
        var pet = new BattlePetInfo { configId = info.ConfigID, uid = info.Uid, level = info.Lv, isMain = info.Uid == playerInfo.MainPet };
        if (DataManager.GetContainer<PetLevelsConfig>().GetData(pet.configId, pet.level) is { } level)
            pets.AddAttributeIds(level.basicAttr, level.petMainAttr);
        // Must precede the core and awakening steps, which read these fields. If no entry has the
        // uid, they stay 0 and both steps are skipped.
        if (info.EquipUid != 0 && playerInfo.PetEquips.FirstOrDefault(equip => equip.Uid == info.EquipUid) is { } worn)
            (pet.equipConfigId, pet.equipUid, pet.awakenLv) = (worn.ConfigId, worn.Uid, worn.AwakenLv);
        if (DataManager.GetContainer<PetsConfig>().GetData(pet.configId) is { } row)
        {
            pet.ApplyConfig(row);
            FightScore += row.score;
        }
        if (pet.equipConfigId != 0 && DataManager.GetContainer<PetEquipsConfig>().GetData(pet.equipConfigId) is { isCore: true } core)
            pet.ApplyConfig(core);
        if (pet.awakenLv > 0)
            PetEquipAwaken(pet);
        return pet;
    }

    private void AddPetEquipmentBonuses(PetEquipInfo equip, PetCombineData pets)
    {
        if (DataManager.GetContainer<PetEquipsConfig>().GetData(equip.ConfigId) is not { } row)
            return;
        pets.AddAttributeIds(row.equipBasicAttr, row.equipMainAttr);
        FightScore += row.score;
        // Only the current level's score counts here, unlike the awakening attributes, which add
        // up over levels.
        if (equip.AwakenLv > 0 && DataManager.GetContainer<PetEquipAwakensConfig>().GetData(equip.ConfigId, equip.AwakenLv) is { score: > 0 } awakened)
            FightScore += awakened.score;
    }
}
