/*
 * Turns a section name into a pooled instance of the template found at path plus name.
 */
using Ostrel.Frame.Resources;

namespace Ostrel.Frame.Ui.MainFrame;

/// <summary>Makes sections from the templates of a folder.</summary>
public sealed class KXMainFrameContentFactory(string path, IResourceManager resManager) : IMainFrameContentFactory
{
    public MainFrameMiddleController? CreateContent(string name)
    {
        if (resManager.LoadTemplate(path + name) is not { } template) return null;
        var section = resManager.Instantiate(template, useObjectPool: true);
        // MainFrameController looks up its kept sections by this name, through Id.
        section.Name = name;
        return section.Get<MainFrameMiddleController>();
    }
}
