using Netprotocol;

namespace Frameward.Game.Battle.Skills;

public partial class RandEffectControl : ActorControl
{
    public RandEffectControl(BattleActor actor) : base(actor)
    {
    }

    /// <summary>Takes up a mystery attribute that the level gives.</summary>
    public void AddVariableRandEffect(ItemSecretAttr effectData, RandSource source)
    {
    }

    public void ApplyRandEffects()
    {
    }

    public void ClearRandEffectPandora()
    {
    }
}

public enum RandSource
{
    None = 0,
    PassiveSkill = 1,
    EquipRands = 2,
    EquipEngrave = 3,
    FashionCustom = 4,
    FashionSuit = 5,
    AppearFashion = 6,
    Military = 7,
    SkillSet = 8,
    EquipSuit = 9,
    Pet = 10,
    AppearanceComponent = 11,
    GrowthResonance = 12,
    Title = 13,
    Skill = 14,
    Artifact = 15,
    HeartSource = 16,
    Temphere80s = 17,
    LiZhanScore = 18,
    PetSuit = 19,
}
