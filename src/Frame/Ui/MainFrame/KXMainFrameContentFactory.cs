using Ostrel.Frame.Resources;

namespace Ostrel.Frame.Ui.MainFrame;

/// <summary>Makes sections from the templates of a folder. In place of one that is not built yet stands a friendly sign.</summary>
public sealed class KXMainFrameContentFactory(string path, IResourceManager resManager) : IMainFrameContentFactory
{
    public MainFrameMiddleController? CreateContent(string name)
    {
        if ((resManager.LoadTemplate(path + name) ?? resManager.LoadTemplate(path + "SoonContent")) is not { } template) return null;
        var section = resManager.Instantiate(template, useObjectPool: true);
        section.Name = name;
        return section.Get<MainFrameMiddleController>();
    }

    public bool Has(string name) => resManager.LoadTemplate(path + name) is not null;
}
