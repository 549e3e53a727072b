using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;

namespace Frameward.Presentation;

/// <summary>Lets battles be seen: hands everything that shows something of them to the simulation's seam.</summary>
public static class BattlePresentation
{
    public static void Install(IBattleTools? tools = null)
    {
        BattleUIManager.Instance.Tools = tools;
        var ornament = new BattleUIOrnament();
        BattleView.Install(ornament, new BattleCameraControl(), EffectManager.Instance, BattleUIManager.Instance, new UnitViews(ornament, tools));
    }
}

/// <summary>The developers' tools, which the program brings: what the battle has to tell them.</summary>
public interface IBattleTools
{
    void ShowEditor();
    void ShowProperties(BattleHero hero);
    void ShowAttackBox(in FBox3 box, bool isProjectile);
}
