/*
 * Runs ContentCheck.Find over small content folders and compares the fault lines it returns. Each
 * test writes its documents through Write into a "content" folder below the host's data folder,
 * then hands that folder to Find. xUnit builds a new instance per test, so the host and the folder
 * path are set up afresh and Dispose releases the host afterwards. A fault begins with the path
 * relative to that folder, mostly followed by a line and column counted from 1, and the tests rely
 * on that shape.
 */
using Corvel.ContentTool;

namespace Corvel.Game.Tests.Content;

public sealed class ContentCheckTests : IDisposable
{
    readonly TestHost host = new();
    readonly string folder;

    public ContentCheckTests() => folder = Path.Combine(host.DataFolder, "content");

    public void Dispose() => host.Dispose();

    void Write(string name, string text) => TestHost.Write(Path.Combine(folder, name), text);

    [Fact]
    public void Every_kind_of_document_is_checked_and_faults_name_their_place()
    {
        Write("layers.txt", "Default\nDough\n");
        Write("tags.txt", "Spoon\n");
        // The stray comma is the fault. On the second line two blanks, "heat" in quotes, the colon
        // and a blank fill ten columns, so it is reported at (2,11).
        Write("Configs/Oven.json", "{\n  \"heat\": ,}");
        Write("Configs/MainMenuLayout.json", """{"Cake": "Pie"}""");
        Write("XML/Flow.xml", "<flow>");
        // The tag and the layer are both listed in the two text files above, so only <Nobody/> is
        // at fault. For an element the column is that of its name, one after the bracket, hence
        // (2,2).
        Write("Scenes/Oven.scene.xml", "<scene><object name='Oven' tag='Spoon' layer='Dough'>\n<Nobody/></object></scene>");
        Write("Cup.template.xml", "<object name='Cup' tag='Fork'/>");
        Write("Mug.template.xml", "<object name='Cup'/>");
        Write("Red.material.xml", "<material _MainTex='Nowhere'/>");
        Write(
            "Sprites.template.xml",
            """
            <object name="Sprites">
              <CorvelSpriteAtlasData _atlasName="Sprites" _sprites="plum"/>
              <object name="Shown"><CorvelSprite _atlasData="#Sprites" _currentSprite="prune"/></object>
            </object>
            """
        );
        // The order counts, because faults are paired with these by position. Capitals sort before
        // small letters, which puts layers.txt last although it was written first. The entries are
        // only beginnings: where one stops after the place, the parser's own wording follows and
        // is not compared.
        string[] expected =
        [
            "Configs/MainMenuLayout.json: there is no cake 'Pie', only Cake, CakeChristmas, ",
            "Configs/Oven.json(2,11): ",
            "Cup.template.xml(1,20): there is no tag 'Fork' in tags.txt",
            "Mug.template.xml(1,2): the template's root is named 'Cup', not like its file",
            "Red.material.xml(1,11): there is no texture 'Nowhere'",
            "Scenes/Oven.scene.xml(2,2): there is no component 'Nobody'",
            "Sprites.template.xml(3,25): the atlas 'Sprites' has no sprite 'prune'",
            "XML/Flow.xml(1,7): ",
            "layers.txt: layer 31 is not 'CorvelNetworkHub'",
        ];
        var faults = ContentCheck.Find(folder).ToArray();
        // Zip stops at the end of the shorter list, so without this check a surplus or missing
        // fault at the end would pass.
        Assert.Equal(expected.Length, faults.Length);
        Assert.All(expected.Zip(faults), pair => Assert.StartsWith(pair.First, pair.Second));
    }

    [Fact]
    public void Recipes_name_only_what_there_is()
    {
        Write("layers.txt", "Default");
        // A step needs an action named after it: <Empty/> finds GO_TO_EMPTY_RECIPE_STEP, while the
        // misspelt <Emty/> finds none. The action for BAKE is there without a recipe that uses it,
        // which is a fault of the flow.
        Write(
            "XML/Flow.xml",
            "<flow><action key='GO_TO_EMPTY_RECIPE_STEP'/><action key='GO_TO_ADD_INGREDIENTS_RECIPE_STEP'/><action key='GO_TO_JUGGLING_RECIPE_STEP'/><action key='GO_TO_BAKE_RECIPE_STEP'/><action key='HOME'/></flow>"
        );
        Write(
            "XML/Recipes/Ingredients.xml",
            "<ingredients><ingredient name='Flour'><attributes name='Category' value='POWDER'/></ingredient></ingredients>"
        );
        // Two anchors, B and C, make two places. The recipe below asks for Flour with a quantity
        // of 3, hence "3 things for 2 places".
        Write(
            "Scenes/AddIngredientsStep.scene.xml",
            "<scene><object name='A'><AddIngredientsSceneSetup m_IngredientAnchors='#B; #C'/><object name='B'/><object name='C'/></object></scene>"
        );
        Write("XML/Recipes/Good.xml", "<recipe exitAction='HOME'><steps><Empty/><Juggling/></steps></recipe>");
        Write(
            "XML/Recipes/Cake.xml",
            """
            <recipe exitAction="AWAY">
              <Components><Component name="Pan" type="BOWL" copyFrom="Pot"/><Component name="Pan" type="BOWL"/></Components>
              <steps>
                <Emty/>
                <AddIngredients><ingredients><ingredient name="Flour"><quantity value="3" type="UNIT"/></ingredient></ingredients></AddIngredients>
                <Empty canShowMoreApps="perhaps"><components><component name="Lid"/></components><ingredients><ingredient name="Sand"/></ingredients></Empty>
              </steps>
            </recipe>
            """
        );
        string[] expected =
        [
            "(1,2): it ends with AWAY",
            "(2,16): 'Pan' copies 'Pot'",
            "(2,66): the component 'Pan' is there twice",
            "(4,6): the step <Emty> has no action",
            "(5,6): the step <AddIngredients> has 3 things for 2 places",
            "(6,6): the step <Empty> adds 'Sand'",
            "(6,6): the step <Empty> uses 'Lid'",
        ];
        var all = ContentCheck.Find(folder).ToArray();
        Assert.Equal(["XML/Flow.xml: no recipe has a step for GO_TO_BAKE_RECIPE_STEP"], all.Where(f => f.Contains("no recipe")));
        var faults = all.Where(f => f.StartsWith("XML/Recipes/")).ToArray();
        // Keeps the expected entries for which some fault was found, so a failure shows which one
        // is missing. Further faults in Cake.xml and the order of the faults do not matter here.
        Assert.Equal(expected, expected.Where(e => faults.Any(f => f.StartsWith("XML/Recipes/Cake.xml" + e))));
        Assert.Equal(["XML/Recipes/Good.xml(1,43): the step <Juggling> has no class"], faults.Where(f => f.Contains("Good")));
    }

    [Fact]
    public void A_document_without_a_class_is_a_fault()
    {
        Write("layers.txt", "Default");
        Write("Pan.asset.xml", "<PanSettings/>");
        // The layers.txt above lacks layers and brings a fault of its own, which is filtered out.
        Assert.Equal(
            ["Pan.asset.xml(1,2): there is no data asset 'PanSettings'"],
            ContentCheck.Find(folder).Where(fault => !fault.StartsWith("layers"))
        );
    }

    [Fact]
    public void Keys_lead_to_one_file()
    {
        Write("A.txt", "a");
        Write("B.txt", "b");
        // An alias row holds the key, the word "alias", an empty column and the key it leads to.
        // "favourite" is given two targets, and "lost" leads to C, which has neither a row nor a
        // file.
        Write("catalogue.tsv", "A\t.txt\nB\t.txt\nfavourite\talias\t\tA\nfavourite\talias\t\tB\nlost\talias\t\tC\n");
        Assert.Equal(
            ["favourite: this key leads to 'A' and to 'B'", "lost: this key leads to 'C', which is not there"],
            ContentCheck.Find(folder)
        );
    }
}
