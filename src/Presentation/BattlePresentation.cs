using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;

namespace Frameward.Presentation;

/// <summary>Connects the presentation with the battle simulation.</summary>
public static class BattlePresentation
{
    public static void Install(IBattleTools? tools = null)
    {
        BattleUIManager.Instance.Tools = tools;
        var ornament = new BattleUIOrnament();
        BattleView.Install(ornament, new BattleCameraControl(), EffectManager.Instance, BattleUIManager.Instance, new UnitViews(ornament, tools));
    }
}

/// <summary>Debugging tools that the application provides to the battle.</summary>
public interface IBattleTools
{
    void ShowEditor();
    void ShowProperties(BattleHero hero);
    void ShowAttackBox(in FBox3 box, bool isProjectile);
}
