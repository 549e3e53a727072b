using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Progression.Ranks;

namespace Frameward.Game.Battle.Attributes;

/// <summary>The title that an actor wears.</summary>
public sealed class BattleTitle : WearableAttributeSource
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

    /// <summary>Null for a title that the table does not know: it adds nothing.</summary>
    public TitleEquipConfig? Config { get; }

    /// <summary>A reborn actor still has the random effect.</summary>
    public void PutOn(bool isRebirth)
    {
        ApplyFields();
        if (!isRebirth && Config is { titleAttrMark: not 0 })
            Actor.RandEffectControl.AddRandEffectId(Config.titleAttrMark, RandSource.Title);
    }

    /// <summary>The random effect stays.</summary>
    public void PutOff() => RemoveFields();
}
