using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Session;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression;
using Frameward.Game.Config.Tables.Progression.Appearance;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Progression.Items;
using Frameward.Game.Config.Tables.Skills;
using Netprotocol;

namespace Frameward.Game.Battle.Units.Heroes;

// Passive skills, bonus effects, buffs and protective effects of a hero. Do not change the order of the bonus effects: if several sources grant the same
// effect, usually only the first one counts.
public partial class BattleHero
{
    private const int PassiveSkillType = 2;
    private const int SkillRuneType = 11;

    /// <summary>Applies the buffs that the level and the server grant to all heroes.</summary>
    public override void ApplyLevelBuffs()
    {
        if (BattleMain.Instance.BattleLevel is not { } level)
            return;
        foreach (int id in level.HeroLevelBuffList)
            AddSelfBuff(id);
        foreach (int id in level.ServerHeroBuffList)
            AddSelfBuff(id);
        foreach (var (uid, buffId, count) in level.UniServerHeroBuffList)
            BuffController.ApplyUniBuffInfo(uid, buffId, count);
    }

    /// <summary>
    /// Initializes the hero's protections against juggling, repeated knockdowns and burst damage. They are configured per job and only active in PvP battles.
    /// </summary>
    public override void InitProtectCheck()
    {
        ProtectType = ClientPlayer.IsPvp ? ProtectType.Pvp : ProtectType.None;
        if (!ClientPlayer.IsPvp || JobConfig is not { } job)
            return;
        ReadProtectionConfigs(job.lyingProtect, job.upProtect, job.hardProtect, job.standProtect, job.hpProtects);
        if (job.stateProtect != 0)
            StateProtectValue = new FFactor(job.stateProtect, 1000);
    }

    /// <summary>Applies buffs from guild activities, the battle pass and the server.</summary>
    private void AddGuildAndPlayerBuffs(PlayerData player)
    {
        if (BattleMain.Instance.LevelData is { GuildFbBuffId: not 0 } level)
            for (int i = 0; i < Math.Min(level.GuildFbBuffNum, BattleLimits.MaxBuffsPerServerCommand); i++)
                AddSelfBuff(level.GuildFbBuffId);
        AddSelfBuff(player.ZhanLinBuff);
        foreach (int id in player.HeroBuffs)
            AddSelfBuff(id);
    }

    /// <summary>
    /// Creates the hero's passive skills and collects the hero's bonus effects. The effects are not applied until ApplyRandEffects is called.
    /// </summary>
    private void AddBonusEffectsAndPassiveSkills(PlayerData player)
    {
        CreatePassiveSkills(player);
        AddCosmeticItemBonusEffects(player);
        foreach (var appearance in player.AppearFashionList)
            AddBonusEffects(appearance.rands, RandSource.AppearFashion);
        if (player.MilitaryConfig is { titleMainAttr: not 0 } rank)
            RandEffectControl.AddRandEffectId(rank.titleMainAttr, RandSource.Military);
        AddBonusEffectsFromSkillSettings(player);
        AddEquipmentBonusEffects(player);
        AddPetSkillsAndEffects(player.PetData);
        AddBonusEffects(player.AppearanceComponentRandList, RandSource.AppearanceComponent);
        AddAffixEffects(player.MysteryRandList, RandSource.None);
        AddRuneEffects(player.RuneList);
        AddBonusEffects(player.EquipGrowthResonanceRandList, RandSource.GrowthResonance);
        AddBonusEffects(player.ListArtifactMarkRandAttr, RandSource.Artifact);
        AddAffixEffects(player.ListWishAttr, RandSource.None);
        AddAffixEffects(player.heartSourceBattleInfo, RandSource.HeartSource);
        AddBonusEffects(player.HeartSourceSuitRandAttrList, RandSource.HeartSource);

        RandEffectControl.CheckMysteryRandToPassiveSkill();
        foreach (var skill in PassiveSkills)
            skill.ApplyRand();
    }

    private void AddBonusEffects(List<int> ids, RandSource source)
    {
        foreach (int id in ids)
            RandEffectControl.AddRandEffectId(id, source);
    }

    private void AddAffixEffects(List<ItemSecretAttr> affixes, RandSource source)
    {
        foreach (var affix in affixes)
            RandEffectControl.AddVariableRandEffect(affix, source);
    }

    private void CreatePassiveSkills(PlayerData player)
    {
        PassiveSkills.Clear();
        foreach (int id in player.PassiveSkills)
            if (DataManager.GetContainer<SkillsConfig>().GetData(id) is { } row && SkillCommonConfig.GetSkillType(row) == PassiveSkillType)
                PassiveSkills.Add(new PassiveSkill(this, row));
    }

    private void AddCosmeticItemBonusEffects(PlayerData player)
    {
        foreach (var fashion in player.Fashions)
        {
            if (fashion is { Config: not null, RangId: not 0 })
                RandEffectControl.AddRandEffectId(fashion.RangId, RandSource.FashionCustom);
            ApplyFashionSlotRands(fashion.FashionSlotRands);
        }
        foreach (var (suitId, pieces) in player.FashionSuitList)
            foreach (var bonus in DataManager.GetContainer<FashionSuitsConfig>().GetData(suitId)?.suitAttrs ?? [])
                if (bonus.num <= pieces)
                    RandEffectControl.AddRandEffectId(bonus.attrId, RandSource.FashionSuit);
    }

    /// <summary>Applies the badge effects that increase the levels of passive skills. Pet skills are not affected, because they are added later.</summary>
    private void ApplyFashionSlotRands(List<int> rands)
    {
        foreach (int id in rands)
        {
            if (DataManager.GetContainer<EquipRandsConfig>().GetData(id) is not { type: (int)EquipRandType.AddSkillLevel, addLevels: { } levelBonuses } row
                || !RandEffectControl.IsCanUse(row.professionIds))
                continue;
            foreach (var levelBonus in levelBonuses)
                foreach (var skill in PassiveSkills)
                    if (skill.SourceSkillInitId == levelBonus.baseSkillId)
                        skill.AddPassiveSkill(levelBonus.addLevel);
        }
    }

    private void AddBonusEffectsFromSkillSettings(PlayerData player)
    {
        foreach (var (key, value) in player.SkillJobSetting)
            foreach (var set in player.jobConfig?.skillSetKeys ?? [])
                if (value == 1 && set.id == key && set.equipRandId > 0)
                    RandEffectControl.AddRandEffectId(set.equipRandId, RandSource.SkillSet);
    }

    private void AddEquipmentBonusEffects(PlayerData player)
    {
        if (player.Equips.Count == 0)
            return;
        if (player.LizhanScore > 0)
            AddBonusEffects(DataManager.GetContainer<TempEquitAttrsConfig>().GetRandAttr(player.LizhanScore), RandSource.LiZhanScore);

        bool needsOnePieceLess = player.Equips.Exists(equip => equip.config.equipSuitDecrease);
        foreach (var (suitId, pieces) in CountSetPieces(player))
        {
            var suit = DataManager.GetContainer<EquipSuitsConfig>().GetData(suitId);
            if (suit is { attrs: null })
                GameLog.LogErrorFormat("EquipSuitConfig no attrs!, equipSuit id: {0}", suitId);
            foreach (var bonus in suit?.attrs ?? [])
                if (pieces >= (needsOnePieceLess && suit!.suitChange && bonus.num > 2 ? bonus.num - 1 : bonus.num))
                    RandEffectControl.AddRandEffectId(bonus.id, RandSource.EquipSuit);
        }
    }

    /// <summary>
    /// Counts the hero's pieces of each equipment set, including pieces fused into an artifact. Pieces fused into other equipment only count if the set already
    /// has another piece.
    /// </summary>
    private static OrderedMap<int, int> CountSetPieces(PlayerData player)
    {
        var equips = DataManager.GetContainer<EquipsConfig>();
        var counts = new OrderedMap<int, int>();
        foreach (var equip in player.Equips)
            CountPiece(equip.config, canStartSuit: true);
        foreach (int id in player.ListArtifactSuitStone)
            CountPiece(equips.GetData(id), canStartSuit: true);
        foreach (var fusion in player.Equips.SelectMany(equip => equip.fusionInfos))
            CountPiece(equips.GetData(fusion.equipId), canStartSuit: false);
        return counts;

        void CountPiece(EquipConfig? piece, bool canStartSuit)
        {
            if (piece is { suit: > 0 } && (counts.TryGetValue(piece.suit, out int count) || canStartSuit))
                counts[piece.suit] = count + 1;
        }
    }

    private void AddPetSkillsAndEffects(PetCombineData? pets)
    {
        if (pets == null)
            return;
        var skills = DataManager.GetContainer<SkillsConfig>();
        var activePets = pets.petList.FindAll(pet => pet is { isWork: true, passiveSkill: not 0 });
        int mainSkill = activePets.FindLast(pet => pet.isMain)?.passiveSkill ?? 0;
        int levelBonus = activePets.Where(pet => !pet.isMain).Sum(GetLevelBonusForMainPetSkill);
        foreach (var pet in activePets)
        {
            int level = pet.passiveSkill == mainSkill ? Math.Min(skills.GetSkillMaxLevelByInitialId(mainSkill), levelBonus + 1) : 1;
            if (skills.GetDataByInitialIdAndLevel(pet.passiveSkill, level) is { } row)
                PassiveSkills.Add(new PassiveSkill(this, row));
        }
        AddBonusEffects(pets.wordEntiyList, RandSource.Pet);
        AddBonusEffects(pets.suitRandList, RandSource.PetSuit);
    }

    /// <summary>Returns how many levels the given pet adds to the main pet's skill.</summary>
    private static int GetLevelBonusForMainPetSkill(BattlePetInfo pet)
    {
        int levels = 0;
        foreach (int id in DataManager.GetContainer<SkillsConfig>().GetDataByInitialIdAndLevel(pet.passiveSkill, 1)?.equipRandIds ?? [])
            if (DataManager.GetContainer<EquipRandsConfig>().GetData(id) is { type: (int)EquipRandType.MainPetSkillAdd, mainPetSkillAdd: > 0 } row)
                levels += row.mainPetSkillAdd;
        return levels;
    }

    private void AddRuneEffects(List<RuneData>? runes)
    {
        foreach (var rune in runes ?? [])
        {
            if (rune.DynamicRandList.Count == 0)
                continue;
            if (DataManager.GetContainer<RuneItemsConfig>().GetData(rune.runeItemId) is not { } row)
            {
                GameLog.LogErrorFormat("RunItemConfig Id not exist: {0}", rune.runeItemId);
                continue;
            }
            AddAffixEffects(rune.DynamicRandList.FindAll(affix => row.runeType != SkillRuneType || m_SkillBag?.HasBaseSkill(affix.Value1) == true),
                RandSource.None);
        }
    }
}
