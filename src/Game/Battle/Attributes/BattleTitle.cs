using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Progression.Ranks;

namespace Frameward.Game.Battle.Attributes;

/// <summary>The title worn by an actor.</summary>
public sealed class BattleTitle : AttributeBonusSource
{
    public BattleTitle(BattleActor actor, int titleId) : base(actor)
    {
        Config = DataManager.GetContainer<TitleEquipsConfig>().GetData(titleId);
        if (Config == null)
            return;
        foreach (int id in (ReadOnlySpan<int>)[Config.titleBasicAttr, Config.titleMainAttr])
            foreach (var entry in EquipAttrsConfig.GetEntries(id))
                AddPf(entry.numType, entry.CreateField());
    }

    /// <summary>The title's configuration, or null if the title is unknown. Unknown titles have no effect.</summary>
    public TitleEquipConfig? Config { get; }

    /// <summary>
    /// Adds the title's attributes and bonus effect to the actor. A revived actor still has the bonus effect, so only the attributes are added again.
    /// </summary>
    public void PutOn(bool isRebirth)
    {
        ApplyBonuses();
        if (!isRebirth && Config is { titleAttrMark: not 0 })
            Actor.RandEffectControl.AddRandEffectId(Config.titleAttrMark, RandSource.Title);
    }

    /// <summary>Removes the title's attributes from the actor. Other effects of the title, for example on skills, remain active.</summary>
    public void PutOff() => RemoveBonuses();
}
