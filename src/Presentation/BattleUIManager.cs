using Frameward.Game.Battle.View;
using Frameward.Game.Shell.Resources;

namespace Frameward.Presentation;

/// <summary>Keeps the views that belong to a battle, one of each class.</summary>
public sealed class BattleUIManager : Singleton<BattleUIManager>, IBattleUIManager
{
    private readonly List<View> _views = [];

    internal IBattleTools? Tools { get; set; }

    public void ShowEditor() => Tools?.ShowEditor();

    /// <summary>The view of a class, shown or hidden; null before it was shown.</summary>
    public View? Find<T>() => _views.Find(view => view is T && view.Trans.IsAlive);

    /// <summary>Shows a <see cref="View"/>, which at first is made from the layout that is named like its class.</summary>
    public void Show<T>()
    {
        if ((Find<T>() ?? Create(typeof(T))) is not { } shown)
            return;
        foreach (var other in _views.ToArray())
            if (shown.Layer == ViewLayer.Default && other != shown && other is { Layer: ViewLayer.Default, Trans.Active: true })
                other.Hide();
        shown.Show();
    }

    public void Update(int delta)
    {
        for (int i = 0; i < _views.Count; i++)
            if (_views[i].Trans.IsAlive)
                _views[i].Update(delta);
    }

    public void Dispose()
    {
        foreach (var view in _views.ToArray())
            view.Destroy();
        _views.Clear();
    }

    private View? Create(Type type)
    {
        if (ResourcesManager.Instance.LoadUI(type.Name) is not { } layout)
            return null;
        var view = (View)Activator.CreateInstance(type)!;
        view.Init(layout.Instantiate(UIRoot.Instance?.Trans));
        _views.Add(view);
        return view;
    }
}
