/*
 * Copies an XML node into a SecurityElement tree, recursing through child elements and escaping
 * attribute values and text, since SecurityElement refuses raw angle brackets.
 */
using System.Security;
using System.Xml;

namespace Corvel.Extensions;

public static class XmlNodeExtensions
{
    public static SecurityElement ToSecurityElement(this XmlNode self)
    {
        ArgumentNullException.ThrowIfNull(self);
        var element = new SecurityElement(self.Name);
        // Attributes is null for nodes other than elements, which then simply get none.
        foreach (XmlAttribute a in self.Attributes?.Cast<XmlAttribute>() ?? [])
            element.AddAttribute(a.Name, SecurityElement.Escape(a.Value));
        foreach (XmlNode child in self.ChildNodes)
            if (child is XmlElement)
                element.AddChild(child.ToSecurityElement());
            else if (child is XmlText)
                element.Text = SecurityElement.Escape(child.Value);
        return element;
    }
}
