namespace Frameward.Presentation;

/// <summary>Lets battles be seen: hands everything that shows something of them to the simulation's seam.</summary>
public static class BattlePresentation
{
    public static void Install()
    {
        var ornament = new BattleUIOrnament();
        BattleView.Install(ornament, new BattleCameraControl(), EffectManager.Instance, BattleUIManager.Instance, new UnitViews(ornament));
    }
}
