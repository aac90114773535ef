/*
 * Checks how XML documents on disk turn into templates, scenes and data assets, and how their
 * faults are reported. The small types at the top are the targets: they offer authored fields,
 * references, lists, callable operations, required components and hooks for documents to fill. A
 * test writes its documents below the host's "res" folder with Write, makes that folder an asset
 * root with Open, then reads through Assets or Scenes; a test that loads a scene sets
 * Scenes.Source first. The last test needs no documents and checks the JSON form of the same
 * records.
 */
namespace Corvel.Engine.Tests.Content;

[Authored]
public class Filling
{
    public string Taste = "";
    /// <summary>
    /// The default of 1 tells an item that was built from one that is null: the scene test reads 1,
    /// 0, 1 from the three entries of More.
    /// </summary>
    public int Layers = 1;
    public bool enabled;
    public float value;
}

[Authored]
public sealed class CreamFilling : Filling
{
    public float Sweetness;
}

public enum Shape
{
    Round,
    Star,
}

public sealed class Jar : Component
{
    /// <summary>
    /// Documents here reach this internal field by its own name, m_Lid, although the attribute
    /// holds another string.
    /// </summary>
    [Authored("m_OldLid")]
    internal Jar? m_Lid;

    /// <summary>
    /// Filled by a search among the parents when the document says nothing. The kitchen scene never
    /// mentions it, yet both jars get the Shelf of the Kitchen object.
    /// </summary>
    [Authored(Find = FindIn.Parents)]
    internal Shelf? m_Shelf;

    public Shape Shape;
    public Color Tint = Color.White;
    public Vector2 Offset;
    public Filling Filling = new();
    public List<Filling> More = [];
    public Transform[] Anchors = [];
    public SceneObject? Label;
    public AuthoredEvent Opened = new();
    /// <summary>
    /// The operations below append here instead of replacing, so one string shows which of them ran
    /// and in what order.
    /// </summary>
    public string Heard = "";
    public SceneObject? Filled;

    [Callable]
    void Hear(string word) => Heard += word;

    /// <summary>
    /// The count comes from the document or from the invocation: "#B.Fill(3)" adds three stars,
    /// while "#B.Fill" under Invoke(2) adds two.
    /// </summary>
    [Callable]
    void Fill(int times) => Heard += new string('*', times);

    /// <summary>
    /// The document passes an object such as "#A", and the Jar on it arrives here. The name is read
    /// when the event fires, so a later renaming shows.
    /// </summary>
    [Callable]
    void Take(Jar other) => Heard += other.Name;
}

public sealed class Shelf : Component
{
    /// <summary>
    /// The search leaves out the component's own object: the only Shelf of the kitchen scene ends
    /// with null here, not with itself.
    /// </summary>
    [Authored(Find = FindIn.Parents)]
    internal Shelf? above;
}

/// <summary>
/// Being abstract, it cannot be created to satisfy a need, so a Bottle without a Cork beside it has
/// to be reported as a fault.
/// </summary>
public abstract class Closure : Component;

public sealed class Cork : Closure;

[Needs(typeof(Closure))]
public sealed class Bottle : Component;

public class Label : Component
{
    public string Text = "";
    public string Small = "";
}

/// <summary>
/// A derived label satisfies the need for a Label, which lets a Tin stand beside a GoldLabel alone.
/// </summary>
public sealed class GoldLabel : Label;

[Needs(typeof(Label))]
public sealed class Tin : Component;

public sealed class Sour : Component, IAfterRead
{
    public int Grade;

    /// <summary>
    /// The message carries Grade, so "too sour 3" also proves that the fields were filled before
    /// this hook ran.
    /// </summary>
    public void AfterRead() => throw new InvalidOperationException("too sour " + Grade);
}

public sealed class JarStyle : DataAsset
{
    public Color Glass;
    public Color32 Label;
    public List<int> Sizes = [];

    /// <summary>
    /// The attribute keeps the flag out of the JSON, where only Glass, Label and Sizes appear.
    /// </summary>
    [NotAuthored]
    public bool Woke;

    /// <summary>
    /// True only if the two sizes were read before the wake; an earlier wake would count an empty
    /// list.
    /// </summary>
    protected override void OnWake() => Woke = Sizes.Count == 2;
}

public sealed class DocumentTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    void Write(string name, string text) => TestHost.Write(Path.Combine(host.DataFolder, "res", name), text);

    void Open() => Assets.AddRoot(Path.Combine(host.DataFolder, "res"));

    [Fact]
    public void A_scene_is_built_as_written()
    {
        Write(
            "Prefabs/Jar.template.xml",
            """
            <object name="Jar">
              <Jar Shape="Star" m_Lid="#Lid" Tint="#FF0000"><Filling is="CreamFilling" Taste="plum" Sweetness="0.5"/></Jar>
              <object name="Lid" at="0 50 -1"><Jar/></object>
            </object>
            """
        );
        // The copy changes only Tint and the angle of its Lid. Shape and Filling have to come
        // through from Prefabs/Jar, so the final jar is still a Star with plum cream.
        Write(
            "Prefabs/BlueJar.template.xml",
            """<copy of="Prefabs/Jar" name="BlueJar"><Jar Tint="0 0 1"/><on at="Lid" turn="30"/></copy>"""
        );
        // The path has a doubled and a trailing slash on purpose and must still find the template.
        // "#Here" comes later in the document and is inactive, yet can be referred to.
        Write(
            "Scenes/Kitchen.scene.xml",
            """
            <scene><object name="Kitchen"><Shelf/>
              <copy of="Prefabs//BlueJar/" name="First" at="10 20 3">
                <Jar Anchors="#Here; #First/Lid" Label="Prefabs/Jar" Opened="#First.Hear(a); #First.Hear" Offset="1 2">
                  <More><item Taste="nut" enabled="true" value="2.5"/><item none="true"/><item is="CreamFilling" Sweetness="2"/></More>
                </Jar>
              </copy>
              <object name="Here" active="false"/>
            </object></scene>
            """
        );
        Open();
        Scenes.Source = new SceneFiles();
        Assert.NotNull(Scenes.Load("Kitchen"));
        var jar = SceneObject.Find("First")!.Get<Jar>()!;
        Assert.Equal((Shape.Star, Color.Blue, new Vector2(1, 2)), (jar.Shape, jar.Tint, jar.Offset));
        Assert.Equal("plum", jar.Filling.Taste);
        Assert.Equal(0.5f, Assert.IsType<CreamFilling>(jar.Filling).Sweetness);
        Assert.Same(jar.Owner.Child("Lid")!.Get<Jar>(), jar.m_Lid);
        Assert.Equal(30, jar.m_Lid!.Transform.LocalAngle, 4);
        Assert.True(new Vector3(10, 20, 3) == jar.Transform.Position);
        Assert.Equal(["Here", "Lid"], jar.Anchors.Select(a => a.Name));
        Assert.NotNull(jar.m_Shelf);
        Assert.Same(Assets.ByPath<SceneObject>("Prefabs/Jar"), jar.Label);
        // The middle item says none="true" and stays in the list as null, which counts as 0 here.
        Assert.Equal([1, 0, 1], jar.More.Select(m => m?.Layers ?? 0));
        Assert.Equal((true, 2.5f), (jar.More[0].enabled, jar.More[0].value));
        Assert.Null(jar.m_Shelf!.above);
        Assert.Same(jar.m_Shelf, jar.m_Lid.m_Shelf); // also in parts that the document does not mention
        // The first call brings its written "a", the second has no argument and takes the "b" of
        // the invocation, which gives "ab".
        jar.Opened.Invoke("b");
        Assert.Equal("ab", jar.Heard);
        Messages.Send("First", "Hear", "c");
        host.Frame();
        Assert.Equal("abc", jar.Heard);
    }

    /// <summary>
    /// The wrapper puts the faulty text on the second line, at column one. In "&lt;Jar
    /// Wrong='1'/&gt;" the attribute starts at the sixth character, hence (2,6); a fault of the
    /// element itself points at its name, hence (2,2).
    /// </summary>
    [Theory]
    [InlineData("<Jar Wrong='1'/>", "(2,6): Jar has no field 'Wrong'")]
    [InlineData("<Jar Shape='Square'/>", "'Square' is not one of Shape: Round, Star")]
    [InlineData("<Jar m_Lid='#Nobody'/>", "there is no object 'Nobody'")]
    [InlineData("<Jar m_Shelf='#'/>", "'#' has no Shelf")]
    [InlineData("<Jar Opened='#.Dance'/>", "'#' offers no operation 'Dance'")]
    [InlineData("<Jug/>", "(2,2): there is no component 'Jug'")]
    [InlineData("<copy of='Prefabs/None'/>", "there is no template 'Prefabs/None'")]
    [InlineData("<Jar Tint='reddish'/>", "'reddish' is not a colour")]
    [InlineData("<object at='NaN 1'/>", "'NaN 1'")]
    [InlineData("<Jar></Jug>", "does not match")]
    [InlineData("<Jar enabled='yes'/>", "(2,6): 'yes' is not true or false")]
    [InlineData("<Jar><Filling is='Pie'/></Jar>", "(2,15): there is no Filling 'Pie'")]
    [InlineData("<Jar Opened='#.Fill(many)'/>", "'many' is no Int32")]
    [InlineData("<Jar Opened='#:Jug.Fill(1)'/>", "there is no component 'Jug'")]
    [InlineData("<Bottle/>", "(2,2): Bottle needs a Closure beside it")]
    [InlineData("<on at='Rest'/>", "only a copy has parts to change")]
    [InlineData("<copy of='Prefabs/T'/>", "the template 'Prefabs/T' refers to this document and cannot be copied in it")]
    [InlineData("<object name='a/b'/>", "the name 'a/b' holds a '/'")]
    [InlineData("<object name='a' layer='Cellar'/>", "there is no layer 'Cellar'")]
    [InlineData("<object id='x'/><object id='x'/>", "two objects have the id 'x'")]
    [InlineData("<object name='x'/><object name='x'/><Jar Label='#x'/>", "several objects are named 'x'")]
    public void Faults_are_named_with_their_place_and_the_rest_is_built(string line, string fault)
    {
        // Rest stands behind the faulty line, so finding it later proves that reading went on
        // after the fault.
        Write("Prefabs/T.template.xml", $"<object name='T'>\n{line}\n<object name='Rest'/></object>");
        Open();
        List<string> faults = [];
        // Must be set before the template is asked for, because the faults come up while it is
        // read.
        Faults.Reported = faults.Add;
        var template = Assets.ByPath<SceneObject>("Prefabs/T");
        Assert.Contains(fault, Assert.Single(faults));
        Assert.Contains("T.template.xml(", faults[0]);
        // A wrong end tag breaks the XML itself, so no further content can be expected in that one
        // case.
        if (!line.Contains("</Jug>"))
            Assert.NotNull(template!.Child("Rest"));
    }

    [Fact]
    public void Components_fill_what_is_there_and_add_the_rest()
    {
        Write("Tin.template.xml", """<object name="Tin"><Label Text="one" Small="s"/><Label Text="two" Small="t"/><Tin/></object>""");
        // Tin and Bottle stand before the components they need, so a need may be met by something
        // that follows in the document.
        Write("Gold.template.xml", """<object name="Gold"><Tin/><GoldLabel Text="gold"/><Bottle/><Cork/></object>""");
        Write(
            "Both.template.xml",
            """
            <object name="Both">
              <copy of="Tin"><Label Text="three"/><Label Small="u"/><Label Text="four"/><Tin enabled="false"/></copy>
              <copy of="Gold"><GoldLabel gone="true"/></copy>
            </object>
            """
        );
        Open();
        var both = Assets.ByPath<SceneObject>("Both")!;
        // Labels of the copy are matched to existing ones in order. The first changes only Text
        // and keeps "s", the second changes only Small and keeps "two", and the third finds none
        // left and is added with an empty Small.
        Assert.Equal([("three", "s"), ("two", "u"), ("four", "")], both.Child("Tin")!.GetAll<Label>().Select(l => (l.Text, l.Small)));
        Assert.False(both.Child("Tin")!.Get<Tin>()!.Enabled);
        // Removing the GoldLabel leaves the Tin in place, and no other Label is put in its stead.
        Assert.Equal(["Transform", "Tin", "Bottle", "Cork"], both.Child("Gold")!.Components.Select(c => c.GetType().Name));
    }

    [Fact]
    public void What_a_copy_leaves_out_is_missed_by_what_it_keeps()
    {
        Write("Tin.template.xml", """<object name="Tin"><Jar m_Lid="#Lid"/><object name="Lid"><Jar/></object></object>""");
        // The reference from the outer Jar to the Lid's Jar is inherited from Tin; removing its
        // target must be reported under the name of the copy, 'Open'.
        Write("Open.template.xml", """<copy of="Tin" name="Open"><on at="Lid"><Jar gone="true"/></on></copy>""");
        Open();
        List<string> faults = [];
        Faults.Reported = faults.Add;
        Assets.ByPath<SceneObject>("Open");
        Assert.Contains("Jar.m_Lid of 'Open' refers to what is gone", Assert.Single(faults));
    }

    [Fact]
    public void Documents_may_refer_to_each_other()
    {
        Write("Full.template.xml", """<object name="Full"><Jar Filled="Empty"/></object>""");
        Write("Empty.template.xml", """<object name="Empty"><Jar Filled="Full"/></object>""");
        Open();
        var full = Assets.ByPath<SceneObject>("Full")!;
        // Following Filled twice leads back to the same object, so the circle neither recurses
        // forever nor builds a second Full.
        Assert.Same(full, full.Get<Jar>()!.Filled!.Get<Jar>()!.Filled);
    }

    [Fact]
    public void A_scene_takes_the_same_frames_however_busy_the_machine_is()
    {
        Write("Scenes/Cellar.scene.xml", """<scene><object name="Cellar"/></scene>""");
        Open();
        Scenes.Source = new SceneFiles();
        // One frame has to be enough in each of twenty rounds; a load whose length hung on another
        // thread would sooner or later miss it.
        for (int i = 0; i < 20; i++)
        {
            var load = Scenes.LoadLater("Cellar");
            host.Frame();
            Assert.True(load.Succeeded);
        }
    }

    [Fact]
    public void A_failing_hook_stops_nobody_else()
    {
        // Sour stands before the Jar, so its exception comes while the Jar still has to be filled.
        Write("Scenes/Cellar.scene.xml", """<scene><object name="Cellar"><Sour Grade="3"/><Jar Heard="all is well"/></object></scene>""");
        Open();
        Scenes.Source = new SceneFiles();
        host.Expect("too sour 3");
        Assert.Equal("all is well", Scenes.Load("Cellar")!.Roots[0].Get<Jar>()!.Heard);
        Assert.StartsWith("Cellar: ", Assert.Single(host.Errors));
    }

    [Fact]
    public void Authored_events_hand_over_what_is_written()
    {
        // The semicolon and the brackets inside Hear's argument belong to the text; only
        // semicolons outside the brackets part the calls.
        Write(
            "Shelf.template.xml",
            """
            <object name="Shelf">
              <object name="A"><Jar Opened="#B.Hear(a; (b).c); #B.Fill(3); #B.Take(#A); #B.Fill; #Door.Deactivate"/></object>
              <object name="B"><Jar/></object>
              <object name="Door"/>
            </object>
            """
        );
        Open();
        var shelf = EngineObject.Copy(Assets.ByPath<SceneObject>("Shelf")!);
        // Renamed after copying, so that the argument of Take shows whether it means the copied
        // object or the template's, which is still called "A".
        shelf.Child("A")!.Name = "copied A";
        shelf.Child("copied A")!.Get<Jar>()!.Opened.Invoke(2);
        // In order: the text of Hear, three stars from Fill(3), the new name from Take, and two
        // stars from the invoked 2.
        Assert.Equal("a; (b).c***copied A**", shelf.Child("B")!.Get<Jar>()!.Heard);
        Assert.False(shelf.Child("Door")!.Active);
    }

    [Fact]
    public void Resources_are_found_by_path_and_kind()
    {
        Write("Configs/Milk.json", "{}");
        Write("XML/Flow.xml", "<a/>");
        Write("XML/Flow/Extra.xml", "<b/>");
        Write("XML/FlowOverrides.xml", "<c/>");
        Write("Styles/Jar.asset.xml", """<JarStyle Glass="#00FF0080" Sizes="1; 2"/>""");
        Open();
        Assert.Equal("{}", Assets.ByPath<TextAsset>("Configs/Milk")!.Text);
        Assert.Null(Assets.ByPath<JarStyle>("Configs/Milk"));
        Assert.Null(Assets.ByPath<TextAsset>("Configs/milk"));
        Assert.True(Assets.Exists("Styles/Jar") && !Assets.Exists("Styles/Jug"));
        Write("XML/Flow/Sway.clip.xml", """<clip><track set="alpha">0:1</track></clip>""");
        Write("first/XML/Flow/Aside.txt", "first");
        Write("first/XML/Flow/Extra.xml", "<first/>");
        Assets.AddRoot(Path.Combine(host.DataFolder, "res", "first"), true);
        // Flow.xml itself comes first, then what lies below Flow. FlowOverrides only shares the
        // beginning of the name and stays out, the clip is no text, and the root added with true
        // puts its Extra in front of "<b/>".
        Assert.Equal(["<a/>", "first", "<first/>"], Assets.AllAt<TextAsset>("XML/Flow/").Select(t => t.Text));
        var style = Assets.ByPath<JarStyle>("Styles/Jar")!;
        Assert.True(style.Woke);
        Assert.Equal(("Jar", "Styles/Jar"), (style.Name, style.Path));
        Assets.ReleaseUnused();
        // The local variable still holds the style, so the release must leave it cached, also
        // under a path with a doubled slash.
        Assert.Same(style, Assets.ByPath<JarStyle>("Styles//Jar"));
    }

    [Fact]
    public void Records_keep_what_json_leaves_out()
    {
        var cream = new CreamFilling
        {
            Taste = "vanilla",
            Layers = 3,
            Sweetness = 0.1f,
        };
        // Fields of the base class come before those of the derived one.
        Assert.Equal("""{"Taste":"vanilla","Layers":3,"enabled":false,"value":0,"Sweetness":0.1}""", Fields.ToJson(cream));
        // "many" does not fit an int, so Layers keeps 3, and Taste keeps its value because the
        // text does not mention it.
        Fields.FromJson("""{"Sweetness":2,"Layers":"many"}""", cream);
        Assert.Equal(("vanilla", 3, 2f), (cream.Taste, cream.Layers, cream.Sweetness));
        var style = DataAsset.Create<JarStyle>();
        style.Sizes = [1, 2];
        style.Glass = Color.White;
        style.Label = new Color32(1, 2, 3);
        // Merging reaches into nested values: only G goes from 2 to 4, while R, B and the alpha of
        // 255 stay.
        Fields.FromJson("""{"Label":{"G":4}}""", style);
        Assert.Equal("""{"Glass":{"R":1,"G":1,"B":1,"A":1},"Label":{"R":1,"G":4,"B":3,"A":255},"Sizes":[1,2]}""", Fields.ToJson(style));
    }
}
